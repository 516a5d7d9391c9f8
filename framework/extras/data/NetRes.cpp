/*
 * Brings pictures, texts and sounds from outside the pack into a loader. Begin() finds or creates
 * the Download for the full name in a static map of weak pointers. The bytes come from the web or,
 * for local audio, from a file, and Unpack() passes them to the decoder of that kind on a
 * background thread. Once isOver() is true, FinishLoading() takes the asset. The resources own the
 * download, so it ends with the last of them.
 */
#include "framework/extras/data/NetRes.h"

#include <any>
#include <map>
#include <optional>

#include "engine/assets/Picture.h"
#include "engine/assets/Png.h"
#include "engine/audio/AudioClip.h"
#include "engine/platform/Files.h"
#include "engine/platform/Web.h"
#include "engine/scene/BackgroundWork.h"
#include "framework/core/Log.h"
#include "framework/data/FileMgr.h"
#include "framework/data/ResLoader.h"

namespace game {
using engine::AudioClip, engine::BackgroundWork, engine::Picture, engine::Web;

namespace {
// Turns downloaded bytes into an Asset, on a background thread; empty if they have another format.
using Decode = std::any (*)(const std::string& name, std::string bytes);

// A null pointer becomes an empty any, which FinishLoading() later reports as a failure.
template <class T> std::any AssetOf(const std::string& name, std::unique_ptr<T> asset)
{
    return asset ? std::any(Asset<T>::Own(name, std::move(asset))) : std::any();
}
std::any DecodeImage(const std::string& name, std::string bytes)
{
    return AssetOf(name, engine::ReadExternalPicture(bytes, NetRes::MAX_PIXELS));
}
std::any DecodeText(const std::string& name, std::string bytes)
{
    // This can't fail: even an empty answer counts as a loaded text.
    return AssetOf(name, std::make_unique<NetText>(NetText{std::move(bytes)}));
}
std::any DecodeSound(const std::string& name, std::string bytes)
{
    return AssetOf(name, engine::AssetKind<AudioClip>::Load({name, name, std::move(bytes)}));
}

// The download that all resources with one name share.
class Download : public std::enable_shared_from_this<Download> {
public:
    Download(std::string name, Decode decode) : m_Name(std::move(name)), m_decode(decode) {}

    void Fetch(const std::string& address)
    {
        // The weak pointer lets an unfinished request outlive its download: an answer that comes
        // after the last resource is gone is ignored. It also means that a shared_ptr must already
        // own this object, or the answer would be lost.
        Web::Get(address, Run<const engine::WebResponse&>::Always([weak = weak_from_this()](const auto& answer) {
                     if (const auto self = weak.lock())
                         answer.isGood() ? self->Unpack([body = answer.body] { return body; })
                                         : self->Fail(answer.error);
                 }));
    }
    void Unpack(std::function<std::string()> read) // on a background thread
    {
        m_work.emplace("file from the web", [this, read = std::move(read)] {
            // Written on the background thread without a lock, so asset() looks at it only after
            // isOver() has become true.
            m_asset = m_decode(m_Name, read());
            if (!m_asset.has_value())
                Log::i("{0} has an unexpected format", m_Name);
        });
    }
    void Fail(std::string_view reason)
    {
        Log::i("Res:{0}, WWW Errors:{1}", m_Name, reason);
        m_hasFailed = true;
    }
    // While the answer is still outstanding, m_work is empty and this is false. Bytes in a wrong
    // format end as over with an empty asset, just like a failed request.
    bool isOver() const { return m_hasFailed || (m_work && m_work->isDone()); }
    std::any asset() const { return isOver() ? m_asset : std::any(); }
private:
    std::string m_Name;
    Decode m_decode;
    std::any m_asset;
    bool m_hasFailed = false;
    std::optional<BackgroundWork> m_work; // last member: its destructor waits for the work, which uses the others
};

class ExternalRes : public IRes {
public:
    // The address is the name without its prefix: "LocalMusic:FILE.ogg" loses 11 characters and
    // leaves "FILE.ogg". It is taken from IRes::name() because the parameter has been moved from
    // by then.
    ExternalRes(std::string name, std::string_view prefix, Decode decode)
        : IRes(std::move(name)), m_Url(IRes::name().substr(prefix.size())), m_decode(decode)
    {}
protected:
    virtual void StartDownload(Download& download) const { download.Fetch(m_Url); }

    bool isPacked() const override { return false; }
    void Begin() override
    {
        static auto& s_known = *new std::map<std::string, std::weak_ptr<Download>>;
        // Keeps the map from growing with each name ever requested. This has to come before the
        // lookup below: a new entry starts with an empty pointer, counts as expired and would be
        // erased while `known` refers to it.
        std::erase_if(s_known, [](const auto& entry) { return entry.second.expired(); });
        std::weak_ptr<Download>& known = s_known[name()];
        m_download = known.lock();
        // Joins a download that is still running or has an asset. One that is over without an
        // asset is replaced, and resources that still hold it keep their failure.
        if (m_download && !(m_download->isOver() && !m_download->asset().has_value()))
            return;
        m_download = std::make_shared<Download>(name(), m_decode); // after a failure, the next request tries again
        known = m_download;
        // Comes after make_shared because Fetch() takes a weak pointer to the download.
        StartDownload(*m_download);
    }
    bool isOver() const override { return m_download->isOver(); }
    float loadedShare() const override { return isOver() ? 1 : Web::progress(m_Url); }
    bool FinishLoading() override
    {
        // m_download is null until Begin() has run, which then counts as not loaded. isOver() has
        // no such check and needs Begin() first.
        std::any asset = m_download ? m_download->asset() : std::any();
        const bool isLoaded = asset.has_value();
        if (isLoaded)
            Keep(std::move(asset));
        return isLoaded;
    }

    std::string m_Url;
private:
    Decode m_decode;
    std::shared_ptr<Download> m_download;
};

// Only loads files from the player's data folder.
class LocalAudioRes : public ExternalRes {
public:
    explicit LocalAudioRes(std::string name) : ExternalRes(std::move(name), NetRes::LOCAL_AUDIO, DecodeSound) {}
protected:
    void StartDownload(Download& download) const override
    {
        const std::string path = FilePath::Inside(FilePath::persistentDataPath(), m_Url);
        if (path.empty())
            return download.Fail("the path leads out of the data folder");
        // Passing a function instead of the bytes moves the reading to the background thread. An
        // unreadable file becomes empty bytes, which go to the decoder like others.
        download.Unpack([path] { return engine::Files::Read(path).value_or(""); });
    }
};
} // namespace

// Has to run before a loader asks for one of these names. Each call of a creator makes a new
// resource; the sharing happens later, in Begin().
void NetRes::RegisterKinds()
{
    ResFactory::RegisterResCreate(
        IMAGE, [](std::string name) { return std::make_shared<ExternalRes>(std::move(name), IMAGE, DecodeImage); });
    ResFactory::RegisterResCreate(
        TEXT, [](std::string name) { return std::make_shared<ExternalRes>(std::move(name), TEXT, DecodeText); });
    ResFactory::RegisterResCreate(LOCAL_AUDIO,
                                  [](std::string name) { return std::make_shared<LocalAudioRes>(std::move(name)); });
}
} // namespace game
