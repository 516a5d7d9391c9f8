#pragma once
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/SaveDocument.h"

namespace game {
// Owns the save document T: `class WorldInfoMgr : public DataClassHandler<WorldData>`, whose constructor calls Load and
// EnableAutoSave. What a document holds is worked out in one .cpp, see WorldInfoMgr.h. A document is dirty when its text
// differs from the one written last; nobody has to say so.
template <class T> class DataClassHandler : public Object {
public:
    static T& data() { return static_cast<T&>(document().data()); }  // throws MissingObject before Load
    static void Load() { document().Load(); }                        // once; later calls do nothing
    static void Save(bool force = false) { document().Save(force); } // what has changed, or else all of it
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
