#pragma once
#include <string>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// The account that players' letters are sent from. Whoever publishes the game says it in the environment, where no
// player can read it; without it letters only stay beside the saves.
struct MailConfig {
    std::string m_CustomSmtp;            // TIDEWOOD_MAIL_SERVER: "mail.example.org"
    std::string m_MailSender, m_MailPWD; // TIDEWOOD_MAIL_SENDER, TIDEWOOD_MAIL_PASSWORD
    std::string m_MailReceiver;          // TIDEWOOD_MAIL_RECEIVER

    static MailConfig FromEnvironment();
};

class MailMgr : public TSingleton<MailMgr> {
public:
    Run<> sentCallback;   // a letter has been taken over by the server
    Run<> failedCallback; // it hasn't, and nobody tries again

    bool IsMailConfValid() const;
    void SendFeedbackMail(std::string_view name, std::string_view address, std::string_view content,
                          const std::string& attachmentPath = "") const;
};
} // namespace game
