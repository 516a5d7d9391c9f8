#include "services/sdk/MailMgr.h"

#include <cstdlib>

#include "engine/base/Numbers.h"
#include "engine/platform/Device.h"
#include "engine/platform/Web.h"
#include "framework/core/Log.h"

namespace game {
static std::string Variable(const char* name)
{
    const char* const value = std::getenv(name);
    return std::string(engine::Trimmed(value ? value : ""));
}

MailConfig MailConfig::FromEnvironment()
{
    return {Variable("TIDEWOOD_MAIL_SERVER"), Variable("TIDEWOOD_MAIL_SENDER"), Variable("TIDEWOOD_MAIL_PASSWORD"),
            Variable("TIDEWOOD_MAIL_RECEIVER")};
}

bool MailMgr::IsMailConfValid() const
{
    const MailConfig config = MailConfig::FromEnvironment();
    return !config.m_CustomSmtp.empty() && !config.m_MailSender.empty() && !config.m_MailPWD.empty() &&
           !config.m_MailReceiver.empty();
}

void MailMgr::SendFeedbackMail(std::string_view name, std::string_view address, std::string_view content,
                               const std::string& attachmentPath) const
{
    if (!IsMailConfValid())
        return Log::e("MailConfig info missing.");
    const MailConfig config = MailConfig::FromEnvironment();
    const engine::Mail mail{.server = config.m_CustomSmtp,
                            .user = config.m_MailSender,
                            .password = config.m_MailPWD,
                            .sender = config.m_MailSender,
                            .receiver = config.m_MailReceiver,
                            .subject = Format("Feedback from {0}", engine::Device::APP_NAME),
                            .text = Format("Name: {0}\nEmail: {1}\n\nFeedback\n\n{2}", name, address, content),
                            .attachment = attachmentPath};
    const auto tell = [sent = sentCallback, failed = failedCallback](const engine::WebResponse& answer) {
        if (!answer.isGood()) {
            Log::w("Mail Error: {0}", answer.error);
            return failed();
        }
        Log::i("Mail sent!");
        sent();
    };
    engine::Web::Send(mail, Run<const engine::WebResponse&>::Always(tell));
}
} // namespace game
