#pragma once
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/SaveDocument.h"

namespace game {
// Owns the save document T: `class WorldInfoMgr : public DataClassHandler<WorldData>`, whose constructor calls Load and
// EnableAutoSave. Instantiate document() in a single .cpp, see WorldInfoMgr.h. There is no dirty flag: a document has
// changed when its text differs from the one written last.
template <class T> class DataClassHandler : public Object {
public:
    static T& data() { return static_cast<T&>(document().data()); }  // throws MissingObject before Load
    static void Load() { document().Load(); }                        // once; later calls do nothing
    static void Save(bool force = false) { document().Save(force); } // only if it has changed, unless forced
    static void ResetAsNew() { document().ResetAsNew(); }
    static std::string dataFilePath() { return document().filePath(); }

    void EnableAutoSave() { AutoSaveMgr::S().Add({this, &DataClassHandler::OnAutoSave}); }
    void DisableAutoSave() { AutoSaveMgr::S().Remove({this, &DataClassHandler::OnAutoSave}); }

    static SaveDocument& document();
private:
    void OnAutoSave(std::vector<SaveDocument*>& documents) { documents.push_back(&document()); }
};

template <class T> SaveDocument& DataClassHandler<T>::document()
{
    static auto& only =
        *new SaveDocument(engine::FieldsOf<T>(), []() -> std::unique_ptr<IDataClass> { return std::make_unique<T>(); });
    return only;
}
} // namespace game
