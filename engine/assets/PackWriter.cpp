#include "engine/assets/PackWriter.h"

#include <zip.h>

#include "engine/assets/Pack.h"
#include "engine/base/Log.h"

namespace engine {
// Texts compress well. Other files are stored uncompressed, so that they load quickly.
static bool isText(const std::string& path) { return path.ends_with(".json") || path.ends_with(".txt"); }

static bool AddEntry(zip_t* zip, const PackEntry& entry, PackCompression packed)
{
    zip_source_t* const source = zip_source_buffer(zip, entry.bytes.data(), entry.bytes.size(), 0);
    const std::string path = std::string(Pack::INSIDE) + entry.path;
    const zip_int64_t added = source ? zip_file_add(zip, path.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (added < 0) {
        zip_source_free(source);
        return false;
    }
    const auto index = zip_uint64_t(added);
    constexpr zip_uint16_t DATE = 0x5821, TIME = 0; // 2024-01-01, so that the file doesn't depend on the clock
    const bool isShrunk = packed == PackCompression::Small || (packed == PackCompression::Quick && isText(entry.path));
    return zip_set_file_compression(zip, index, isShrunk ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 0) == 0 &&
           zip_file_set_dostime(zip, index, TIME, DATE, 0) == 0;
}

bool WritePack(const std::string& path, const std::vector<PackEntry>& entries, PackCompression packed)
{
    int code = 0;
    zip_t* const zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!zip) {
        WriteLog(LogKind::Error, "\"" + path + "\" can't be written");
        return false;
    }
    for (const PackEntry& entry : entries)
        if (!AddEntry(zip, entry, packed)) {
            WriteLog(LogKind::Error, "\"" + entry.path + "\" can't be packed: " + zip_strerror(zip));
            zip_discard(zip);
            return false;
        }
    if (zip_close(zip) == 0) // writes a temporary file and renames it
        return true;
    WriteLog(LogKind::Error, "\"" + path + "\" can't be written: " + zip_strerror(zip));
    zip_discard(zip);
    return false;
}
} // namespace engine
