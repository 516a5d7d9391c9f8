#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/IDataClass.h"

namespace game {
// The only document of a type, and its file. DataClassHandler is its typed interface.
class SaveDocument {
public:
    using Make = std::unique_ptr<IDataClass> (*)();

    SaveDocument(const engine::FieldList& fields, Make make) : m_fields(fields), m_make(make), m_name(fields.name) {}
    // Selects another file for the same type, such as a second player's. Call it before Load.
    void SetFileNameKey(std::string_view key)
    {
        m_name = std::string(m_fields.name) + (key.empty() ? "" : "+") + std::string(key);
    }

    IDataClass& data() const; // throws MissingObject before the first Load
    void Load();              // throws UnreadableFile: the save may be intact, so don't replace it
    // Writes in the background, and only documents that have changed, unless forced. Either all of them are updated or
    // none, so that a power cut can't leave a payment in one document without the goods in another.
    static void Save(const std::vector<SaveDocument*>& documents, bool force = false);
    void Save(bool force) { Save({this}, force); }
    bool Finish(); // waits for the write; false, with a log line, if it failed: the next Save retries
    void ResetAsNew();
    void Unload(); // back to the state at program start
    std::string filePath() const;

    // When the backup was written that replaced a damaged document. Empty if all were intact.
    static DateTime restoredBackupTime() { return s_restoredBackupTime; }
    static bool isLost() { return s_isLost; } // a document and its backup were damaged, so it was reset
private:
    bool LoadFrom(const std::string& bytes); // false if they are damaged
    void ResetNegativeNumbers(IDataClass& read) const;
    bool Collect(bool force); // is there anything new to write?
    void Replace(std::unique_ptr<IDataClass> document);

    const engine::FieldList& m_fields;
    Make m_make;
    std::string m_name; // for SaveFile
    std::unique_ptr<IDataClass> m_Data;
    std::string m_written;                             // the text in the file, or being written to it
    std::shared_ptr<const std::atomic<bool>> m_isOver; // whether that write has ended; it may have failed

    static inline DateTime s_restoredBackupTime;
    static inline bool s_isLost = false;
};
} // namespace game
