#include <filesystem>
#include <thread>

#include <fcntl.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/platform/BackedUpFile.h"
#include "engine/platform/Device.h"
#include "engine/platform/Disk.h"
#include "engine/platform/Files.h"
#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Settings.h"
#include "engine/platform/TransferFile.h"
#include "engine/platform/Web.h"
#include "tests/engine/platform/ListeningSocket.h"

namespace engine {
namespace {
class StoreTest : public testing::Test {
protected:
    StoreTest() : m_folder(testing::TempDir() + "platform" + std::to_string(getpid())) { Restart(); }
    ~StoreTest() override
    {
        Disk::Finish(); // otherwise it might still write there
        std::filesystem::remove_all(m_folder);
    }

    void Restart()
    {
        Files::SetDataFolder(m_folder);
        Settings::Load();
    }
    std::string m_folder;
};

// Answers one request on this machine with a fixed text.
class Server : public ListeningSocket {
public:
    explicit Server(std::string answer)
    {
        m_thread = std::thread([this, answer = std::move(answer)] {
            const int guest = accept(m_socket, nullptr, nullptr);
            char question[1024];
            if (guest < 0 || read(guest, question, sizeof question) <= 0 ||
                send(guest, answer.data(), answer.size(), MSG_NOSIGNAL) < 0)
                return;
            close(guest);
        });
    }
    std::string url() const { return "http://" + address + "/"; }
};

WebResponse Ask(const std::string& address, Web::Limits limits = {})
{
    static std::optional<WebResponse> s_answer;
    s_answer.reset();
    Web::Get(
        address, [](const WebResponse& answer) { s_answer = answer; }, limits);
    for (int i = 0; i < 2000 && !s_answer; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Web::RunCallbacks();
    }
    return s_answer.value_or(WebResponse{-1, "", "no answer at all"});
}
} // namespace

TEST_F(StoreTest, ExportedSavesGoToTheDesktopsDownloadFolder)
{
    const std::string home = std::getenv("HOME");
    setenv("HOME", m_folder.c_str(), 1);
    EXPECT_EQ(TransferFile::folder(), m_folder + "/Downloads") << "the default, if the desktop names no folder";
    for (const auto& [reported, place] : {std::pair<std::string, std::string>{"$HOME/Geladen", m_folder + "/Geladen"},
                                          {"/media/disk/Downloads", "/media/disk/Downloads"}}) {
        Files::Write(m_folder + "/.config/user-dirs.dirs",
                     "# written by a tool\nXDG_DOWNLOAD_DIR=\"" + reported + "\"\n");
        EXPECT_EQ(TransferFile::folder(), place);
    }
    setenv("HOME", home.c_str(), 1);
}

TEST(DeviceTest, SystemLanguageUsesTheFullLocaleCode)
{
    const char* const set = std::getenv("LANG");
    const std::string before = set ? set : "";
    using enum Language;
    for (const auto& [code, language] : {std::pair{"de_AT.UTF-8", German},
                                         {"zh_TW.UTF-8", ChineseTraditional},
                                         {"zh_CN.UTF-8", ChineseSimplified},
                                         {"fil_PH.UTF-8", Unknown}}) {
        setenv("LANG", code, 1);
        EXPECT_EQ(Device::language(), language) << code;
    }
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    EXPECT_EQ(Device::language(), German) << "LC_ALL should take precedence";
    unsetenv("LC_ALL");
    setenv("LANG", before.c_str(), 1);
}

TEST_F(StoreTest, SettingsPersistOnceSaved)
{
    Settings::Set("lan_key", 10);
    Settings::Set("where", "22,0,-3");
    Settings::Set("volume", 0.4f);
    Settings::Set("isLoud", true);
    EXPECT_TRUE(Settings::SaveNow());
    Settings::Set("lan_key", 11);
    Restart();
    EXPECT_EQ(Settings::Int("lan_key"), 10);
    EXPECT_EQ(Settings::Text("where"), "22,0,-3");
    EXPECT_EQ(Settings::Float("volume"), 0.4f);
    EXPECT_TRUE(Settings::Bool("isLoud"));
    EXPECT_EQ(Settings::Int("nobody", -1), -1);
    EXPECT_EQ(Settings::Text("lan_key", "none"), "none");
}

TEST_F(StoreTest, DamagedSettingsAreSetAsideAndBackupIsUsed)
{
    for (const int value : {1, 2}) {
        Settings::Set("lan_key", value);
        EXPECT_TRUE(Settings::SaveNow());
    }
    Files::Write(m_folder + "/settings.json", "{ \"lan_key\": 3");
    Restart();
    EXPECT_EQ(Settings::Int("lan_key"), 1);
    EXPECT_TRUE(Files::Has(m_folder + "/settings.json.bad1"));
    Settings::Set("lan_key", 4);
    EXPECT_TRUE(Settings::SaveNow());
    for (const char* file : {"/settings.json", "/settings.json.last"})
        Files::Write(m_folder + file, "");
    Restart();
    EXPECT_FALSE(Settings::Has("lan_key"));
    EXPECT_TRUE(Files::Has(m_folder + "/settings.json.bad2"));
}

TEST_F(StoreTest, UnreadableSettingsAreLeftAlone)
{
    std::filesystem::create_directories(m_folder + "/settings.json"); // reading a folder fails
    Restart();
    EXPECT_FALSE(Settings::isReadable());
    Settings::Set("lan_key", 5);
    EXPECT_FALSE(Settings::SaveNow());
    EXPECT_TRUE(std::filesystem::is_directory(m_folder + "/settings.json"));
}

TEST_F(StoreTest, OnlyOneProcessWritesTheDataFolder)
{
    const int other = open((m_folder + "/lock").c_str(), O_RDWR | O_CREAT, 0600);
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    EXPECT_FALSE(Files::LockDataFolder());
    Settings::Set("lan_key", 5);
    EXPECT_FALSE(Settings::SaveNow());
    close(other);
    EXPECT_TRUE(Files::LockDataFolder());
    EXPECT_TRUE(Settings::SaveNow());
    EXPECT_EQ(std::filesystem::status(m_folder).permissions(), std::filesystem::perms::owner_all)
        << "only the owner may open the folder";
}

TEST_F(StoreTest, FilesAreWrittenAtomically)
{
    const std::string path = m_folder + "/deep/er/file";
    EXPECT_FALSE(Files::Read(path));
    EXPECT_FALSE(Files::Read(m_folder)) << "reading a folder should fail";
    EXPECT_TRUE(Files::Write(path, std::string("a\0b", 3)));
    EXPECT_TRUE(Files::Append(path, "c"));
    EXPECT_EQ(Files::Read(path), std::string("a\0bc", 4));
    EXPECT_FALSE(Files::Write(m_folder + "/deep", "a folder is in the way"));
    EXPECT_EQ(Files::Read(path), std::string("a\0bc", 4));
    EXPECT_TRUE(Files::Delete(path));
    EXPECT_TRUE(Files::Delete(path)) << "deleting a missing file should succeed";
    int count = 0;
    for ([[maybe_unused]] const auto& entry : std::filesystem::directory_iterator(m_folder))
        ++count;
    EXPECT_EQ(count, 1) << "a temporary file was left behind";
}

TEST_F(StoreTest, InterruptedGroupWriteIsFinishedLater)
{
    const std::string folder = m_folder + "/", goods = folder + "goods";
    const std::function<void()> later[] = {
        [&] { BackedUpFile::FinishWriting(folder); }, // the next start, or the next save
        [&] {
            BackedUpFile::WriteTogether(folder, {{"letter", "newer"}});
        }};
    for (const auto& GoOn : later) {
        std::filesystem::create_directories(goods + "/in the way");
        EXPECT_FALSE(BackedUpFile::WriteTogether(folder, {{"price", "paid"}, {"goods", "here"}}));
        EXPECT_EQ(Files::Read(folder + "price"), "paid");
        std::filesystem::remove_all(goods);
        GoOn();
        EXPECT_EQ(Files::Read(goods), "here");
        EXPECT_TRUE(Files::isMissing(folder + "together"));
        std::filesystem::remove(goods);
    }
}

// A disk that temporarily accepts no new files: the second purchase mustn't leave the first one half-written.
TEST_F(StoreTest, GroupWriteWaitsForThePreviousOne)
{
    const std::string folder = m_folder + "/", goods = folder + "goods";
    std::filesystem::create_directories(goods + "/in the way");
    EXPECT_FALSE(BackedUpFile::WriteTogether(folder, {{"price", "paid"}, {"goods", "here"}}));
    EXPECT_FALSE(BackedUpFile::WriteTogether(folder, {{"price", "paid twice"}, {"letter", "newer"}}));
    EXPECT_EQ(Files::Read(folder + "price"), "paid");
    std::filesystem::remove_all(goods);
    BackedUpFile::FinishWriting(folder);
    EXPECT_EQ(Files::Read(goods), "here");
    EXPECT_TRUE(BackedUpFile::WriteTogether(folder, {{"price", "paid twice"}, {"letter", "newer"}}));
}

TEST(InputTest, QuickTapIsVisibleForOneFrame)
{
    Pointer::Press({10, 20});
    Pointer::Release({11, 20});
    Pointer::NextFrame();
    EXPECT_TRUE(Pointer::Get().isPressed && Pointer::Get().isDown);
    Pointer::NextFrame();
    EXPECT_TRUE(Pointer::Get().isReleased && !Pointer::Get().isDown);
    EXPECT_EQ(Pointer::Get().position, Vec2(11, 20));
    Pointer::NextFrame();
    EXPECT_FALSE(Pointer::Get().isReleased);
}

TEST(InputTest, KeysAreFoundByNameAndNumber)
{
    Keys::Press(27);
    Keys::Press('w');
    Keys::Press(0);
    Keys::NextFrame();
    EXPECT_FALSE(Keys::wentDown("Any")) << "an unknown name must not match key 0";
    EXPECT_TRUE(Keys::wentDown("Escape") && Keys::isHeld("W"));
    Keys::Release(27);
    Keys::NextFrame();
    EXPECT_FALSE(Keys::wentDown('w') || Keys::isHeld(Keys::Escape));
    EXPECT_EQ(Keys::Number("F7"), 288);
}

namespace {
// A minimal SMTP server on this machine that records everything it receives.
class MailServer : public ListeningSocket {
public:
    MailServer()
    {
        m_thread = std::thread([this] { Serve(accept(m_socket, nullptr, nullptr)); });
    }
    std::string heard; // complete once the server is closed
private:
    void Serve(int guest)
    {
        const auto say = [guest](const std::string& line) {
            return send(guest, (line + "\r\n").c_str(), line.size() + 2, MSG_NOSIGNAL) > 0;
        };
        char text[4096];
        bool isMailText = false;
        say("220 here");
        for (ssize_t count; (count = read(guest, text, sizeof text)) > 0;) {
            const std::string_view said(text, std::size_t(count));
            heard += said;
            if (isMailText && !heard.ends_with("\r\n.\r\n"))
                continue;
            isMailText = said.starts_with("DATA");
            const auto answer = [&said, isMailText]() -> const char* {
                if (said.starts_with("EHLO"))
                    return "250-here\r\n250 AUTH PLAIN";
                if (said.starts_with("AUTH"))
                    return "334 "; // asks for the password
                if (said == "AHBpZXJAZXhhbXBsZS5vcmcAc2VjcmV0\r\n")
                    return "235 welcome";
                return isMailText ? "354 go on" : "250 good";
            };
            say(answer());
        }
        close(guest);
    }
};

std::pair<std::string, std::string> Post() // returns the error and everything the server has received
{
    static std::optional<WebResponse> s_answer;
    s_answer.reset();
    MailServer mailServer;
    const Mail mail{.server = mailServer.address,
                    .user = "pier@example.org",
                    .password = "secret",
                    .sender = "pier@example.org",
                    .receiver = "crew@example.org",
                    .subject = "Feedback",
                    .text = "More boats,\nplease!"};
    Web::Send(mail, [](const WebResponse& answer) { s_answer = answer; });
    for (int i = 0; i < 2000 && !s_answer; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Web::RunCallbacks();
    }
    mailServer.Close();
    return {s_answer ? s_answer->error : "no answer at all", mailServer.heard};
}
} // namespace

TEST(WebTest, MailIsSentOnlyOverEncryptedConnection)
{
    using testing::HasSubstr, testing::Not, testing::AllOf;
    const auto [fault, heardWithoutLock] = Post();
    EXPECT_NE(fault, "");
    EXPECT_THAT(heardWithoutLock, AllOf(Not(HasSubstr("AUTH")), Not(HasSubstr("boats"))));
    Web::AllowLocal(true);
    const auto [none, heard] = Post();
    Web::AllowLocal(false);
    EXPECT_EQ(none, "");
    EXPECT_THAT(heard, AllOf(HasSubstr("RCPT TO:<crew@example.org>"), HasSubstr("Subject: Feedback"),
                             HasSubstr("More boats,\r\nplease!")));
}

TEST(WebTest, BrowserOpensOnlyHttpsPages)
{
    const std::string folder = testing::TempDir() + "browser" + std::to_string(getpid()), seen = folder + "/seen";
    Files::Write(folder + "/xdg-open", "#!/bin/sh\necho \"$@\" >> " + seen + "\n");
    std::filesystem::permissions(folder + "/xdg-open", std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    for (const char* address : {"http://example.org/", "file:///etc/passwd", "javascript:alert(1)", "example.org", ""})
        EXPECT_FALSE(Web::Open(address)) << address;
    EXPECT_TRUE(Web::Open("https://example.org/a?b=$(date)&c"));
    for (int i = 0; i < 1000 && (!Files::Has(seen) || Files::Read(seen)->empty()); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(Files::Read(seen), "https://example.org/a?b=$(date)&c\n");
    setenv("PATH", path.c_str(), 1);
    std::filesystem::remove_all(folder);
}

TEST(WebTest, AnswersReportStatusAndErrors)
{
    Web::AllowLocal(true);
    const WebResponse good = Ask(Server("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello").url());
    EXPECT_TRUE(good.isGood());
    EXPECT_EQ(good.body, "hello");
    const WebResponse missing = Ask(Server("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n").url());
    EXPECT_EQ(missing.status, 404);
    EXPECT_FALSE(missing.isGood());
    EXPECT_FALSE(Ask(Server("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123456789").url(), {5, 8}).isGood())
        << "must reject a response above the size limit";
    const std::string elsewhere = "HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1:1/\r\nContent-Length: 0\r\n\r\n";
    EXPECT_THAT(Ask(Server(elsewhere).url()).error, testing::HasSubstr("rotocol"))
        << "must not follow a redirect to http";
    for (const char* address : {"file:///etc/hostname", "http://127.0.0.1:1@localhost:1/", "http://localhost:1/"})
        EXPECT_THAT(Ask(address).error, testing::HasSubstr("rotocol")) << address;
    Web::AllowLocal(false);
    EXPECT_THAT(Ask("http://127.0.0.1:1/").error, testing::HasSubstr("rotocol"));
}
} // namespace engine
