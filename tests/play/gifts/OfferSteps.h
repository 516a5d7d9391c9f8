#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/ui/AbstractPanel.h"
#include "tests/play/PanelSamples.h"

// Taps buttons on panels and compares what the player pays and gains.
namespace game {
void ResetOffers(std::int64_t coins); // makes all rewards available again, as after a day away
void ForgetPurchases();               // of the club and of ad-free modes
void DisableInterstitials();          // they would cover the panel under test
void CloseAllPanels();                // except the main screen, and returns to the island
void SkipToEvening();                 // a minute before midnight
void PassMidnight();

Ref<AbstractPanel> Open(const PanelSample& sample);
std::vector<std::string> TextsOf(const SceneObject& part);
bool isAdOffer(const std::string& text); // names an ad or a ticket as the price

// Buttons are identified by their index, since a panel may create new ones at any time.
enum class Buttons { All, ForAds };
std::vector<std::size_t> FindButtons(const PanelSample& sample, Buttons buttons = Buttons::All);

// Taps the button until it is disabled, costs nothing or has disappeared, and returns how often it was paid for. Each
// payment must yield something.
int TapRepeatedly(const PanelSample& sample, std::size_t button);

struct TapResult {
    std::vector<double> gains;      // by possession
    std::vector<std::string> texts; // on the panel before the tap
};
TapResult TapOnce(const PanelSample& sample, std::size_t button, const std::function<void()>& afterwards);
void ExpectSameGains(const TapResult& usual, const TapResult& disturbed);
} // namespace game
