#pragma once
#include <string>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// The mail account for players' feedback. The publisher sets it in environment variables, where players can't read it.
// Without it, feedback is only stored next to the saves.
struct MailConfig {
    std::string m_CustomSmtp;            // TIDEWOOD_MAIL_SERVER: "mail.example.org"
    std::string m_MailSender, m_MailPWD; // TIDEWOOD_MAIL_SENDER, TIDEWOOD_MAIL_PASSWORD
    std::string m_MailReceiver;          // TIDEWOOD_MAIL_RECEIVER

    static MailConfig FromEnvironment();
};

class MailMgr : public TSingleton<MailMgr> {
public:
    Run<> sentCallback;   // the server has accepted the mail
    Run<> failedCallback; // it hasn't, and there is no retry

    bool IsMailConfValid() const;
    void SendFeedbackMail(std::string_view name, std::string_view address, std::string_view content,
                          const std::string& attachmentPath = "") const;
};
} // namespace game
