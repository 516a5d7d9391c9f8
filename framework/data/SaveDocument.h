#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/IDataClass.h"

namespace game {
// The one document of a type, and its file. DataClassHandler gives it the type.
class SaveDocument {
public:
    using Make = std::unique_ptr<IDataClass> (*)();

    SaveDocument(const engine::FieldList& fields, Make make) : m_fields(fields), m_make(make), m_name(fields.name) {}
    // Another file for the same type, such as a second player's. Before it is loaded.
    void SetFileNameKey(std::string_view key)
    {
        m_name = std::string(m_fields.name) + (key.empty() ? "" : "+") + std::string(key);
    }

    IDataClass& data() const; // throws MissingObject before the first Load
    void Load();              // throws UnreadableFile: it may be sound, so nobody should begin anew
    // Beside the game, and only what has changed, unless it is forced. All that goes together is new afterwards,
    // or nothing is: no power cut finds a price that was paid in one document and brought nothing in another.
    static void Save(const std::vector<SaveDocument*>& documents, bool force = false);
    void Save(bool force) { Save({this}, force); }
    bool Finish(); // waits for that. False, after a log line, when it failed; the next Save tries again
    void ResetAsNew();
    void Unload(); // as if the program had just begun
    std::string filePath() const;

    // When the copy was written that serves for a damaged document. None: all were sound.
    static DateTime copyTime() { return s_copyTime; }
    static bool isLost() { return s_isLost; } // one was damaged, and so was its copy: it has begun anew
private:
    bool Take(const std::string& bytes);
    void MendNumbers(IDataClass& read) const;
    bool Collect(bool force); // is there anything new to write?
    void Replace(std::unique_ptr<IDataClass> document);

    const engine::FieldList& m_fields;
    Make m_make;
    std::string m_name; // for SaveFile
    std::unique_ptr<IDataClass> m_Data;
    std::string m_written;                             // the text in the file, or on its way there
    std::shared_ptr<const std::atomic<bool>> m_isOver; // that way; it may fail

    static inline DateTime s_copyTime;
    static inline bool s_isLost = false;
};
} // namespace game
