#pragma once
#include <string>
#include <vector>

#include "framework/data/ResLoader.h"

namespace game {
// Loads resources through a loader, with a hook for each one that finishes.
class ResLoaderStrategy : public Object {
public:
    void LoadAsync(ResLoader& loader, const std::vector<std::string>& names);
    void LoadSync(ResLoader& loader, const std::vector<std::string>& names); // blocks until all are loaded
protected:
    virtual std::vector<std::string> NamesIn(const std::string& name) const { return {name}; }
    virtual void OnAsyncLoadFinish(ResLoader& /*loader*/, IRes& /*res*/, bool /*isLoaded*/) {}
    virtual void OnSyncLoadFinish(ResLoader& /*loader*/, IRes& /*res*/, bool /*isLoaded*/) {}
    virtual void OnAllTaskFinish(ResLoader& /*loader*/) {}
private:
    using FinishHook = void (ResLoaderStrategy::*)(ResLoader&, IRes&, bool);
    void Queue(ResLoader& loader, const std::vector<std::string>& names, FinishHook hook);
};

// Loads all assets of a bundle by the bundle's name, such as "ui".
class UILoaderStrategy : public ResLoaderStrategy {
protected:
    std::vector<std::string> NamesIn(const std::string& name) const override;
};

// Writes loaders and assets to the log.
struct Dumps {
    static void Loader(const ResLoader& loader);
    static void AllLoaders();
    static void AssetIndex();
};
} // namespace game
