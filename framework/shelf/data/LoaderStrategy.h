#pragma once
#include <string>
#include <vector>

#include "framework/data/ResLoader.h"

namespace game {
// Follows what a loader does, thing by thing.
class ResLoaderStrategy : public Object {
public:
    void LoadAsync(ResLoader& loader, const std::vector<std::string>& names);
    void LoadSync(ResLoader& loader, const std::vector<std::string>& names); // all is there when it returns
protected:
    virtual std::vector<std::string> NamesIn(const std::string& name) const { return {name}; }
    virtual void OnAsyncLoadFinish(ResLoader& /*loader*/, IRes& /*res*/, bool /*isThere*/) {}
    virtual void OnSyncLoadFinish(ResLoader& /*loader*/, IRes& /*res*/, bool /*isThere*/) {}
    virtual void OnAllTaskFinish(ResLoader& /*loader*/) {}
private:
    using Told = void (ResLoaderStrategy::*)(ResLoader&, IRes&, bool);
    void Queue(ResLoader& loader, const std::vector<std::string>& names, Told told);
};

// Takes the name of a bundle, such as "ui", for all that lies in it.
class UILoaderStrategy : public ResLoaderStrategy {
protected:
    std::vector<std::string> NamesIn(const std::string& name) const override;
};

// Into the log: what the game holds and knows.
struct Dumps {
    static void Loader(const ResLoader& loader);
    static void AllLoaders();
    static void AssetIndex();
    static void LanguageKeys(); // the last one first
};
} // namespace game
