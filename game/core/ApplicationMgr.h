#pragma once
#include "framework/core/AbstractApplicationMgr.h"

namespace game {
// The first of all: prepares the device and hands over to GameMgr.
class ApplicationMgr : public AbstractApplicationMgr<ApplicationMgr> {
    COMPONENT(ApplicationMgr, ApplicationBase)
public:
    static constexpr std::string_view PATH = "[App]/ApplicationMgr";
protected:
    void InitThirdLibConfig() override;
    void StartGame() override;
};
} // namespace game
