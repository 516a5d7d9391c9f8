#pragma once
#include <sodium/crypto_sign_ed25519.h>

#include "framework/data/EncryptUtil.h"
#include "services/sdk/SDKConfig.h"
#include "tests/framework/extras/WebServer.h"

namespace game {
// A local publisher server that signs its tables.
class TableServer {
public:
    TableServer()
    {
        const std::string seed = "a key that only this test knows.";
        crypto_sign_ed25519_seed_keypair(Bytes(m_publicKey), Bytes(m_key), Bytes(seed));
    }

    std::map<std::string, std::string> files; // by name; changing one after signing makes it a forgery

    void Sign(const std::string& table, const std::string& text, int number = 1)
    {
        const std::string signedText = table + "\n" + std::to_string(number) + "\n" + text;
        std::string signature(crypto_sign_ed25519_BYTES, '\0');
        crypto_sign_ed25519_detached(Bytes(signature), nullptr, Bytes(signedText), signedText.size(), Bytes(m_key));
        files["signatures"] += table + "\t" + std::to_string(number) + "\t" + EncryptUtil::Base64(signature) + "\n";
        files[table] = text;
    }
    TableServerConfig Begin(std::vector<std::string> tables)
    {
        std::map<std::string, std::string> answers;
        for (const auto& [name, text] : files)
            answers["tidewood/config/" + name + ".txt"] = WebServer::File(text);
        m_server.Begin(std::move(answers));
        std::string address = m_server.address("");
        address.pop_back();
        return {address, EncryptUtil::Base64(m_publicKey), std::move(tables)};
    }
    int requests() const { return m_server.requests; }
private:
    static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
    static const unsigned char* Bytes(const std::string& text)
    {
        return reinterpret_cast<const unsigned char*>(text.data());
    }

    std::string m_publicKey = std::string(crypto_sign_ed25519_PUBLICKEYBYTES, '\0');
    std::string m_key = std::string(crypto_sign_ed25519_SECRETKEYBYTES, '\0');
    WebServer m_server;
};
} // namespace game
