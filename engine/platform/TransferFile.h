#pragma once
#include <optional>
#include <string>

namespace engine {
// A file that the player exports to another device or imports from one. On a desktop it is in the downloads folder; in
// a page the browser handles it.
struct TransferFile {
    std::string name, bytes;

    static std::string folder();             // the downloads folder; "" in a browser
    static bool Export(const TransferFile&); // false, with a log line, if it can't be written
    static bool asksForPlace();              // Export() lets the player choose where the file goes, or cancel

    // On a desktop, takes the latest file with this ending.
    static void RequestImport(const std::string& ending);
    static std::optional<TransferFile> TakeImported(); // returned once, when it has arrived; no name: there was none
};
} // namespace engine
