#pragma once
#include <memory>

#include <openssl/evp.h>

#include "framework/data/EncryptUtil.h"
#include "services/sdk/SDKConfig.h"
#include "tests/framework/shelf/WebServer.h"

namespace game {
// A publisher on this machine, who signs his tables.
class TableServer {
public:
    std::map<std::string, std::string> files; // by name; change one after signing, and it is forged

    void Sign(const std::string& table, const std::string& text, int number = 1)
    {
        const std::string signedText = table + "\n" + std::to_string(number) + "\n" + text;
        std::string signature(64, '\0');
        std::size_t size = signature.size();
        const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> pen(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
        EVP_DigestSignInit(pen.get(), nullptr, nullptr, nullptr, m_key.get());
        EVP_DigestSign(pen.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                       reinterpret_cast<const unsigned char*>(signedText.data()), signedText.size());
        files["signatures"] += table + "\t" + std::to_string(number) + "\t" + EncryptUtil::Base64(signature) + "\n";
        files[table] = text;
    }
    TableServerConfig Begin(std::vector<std::string> tables)
    {
        std::map<std::string, std::string> answers;
        for (const auto& [name, text] : files)
            answers["tidewood/config/" + name + ".txt"] = WebServer::File(text);
        m_server.Begin(std::move(answers));
        std::string key(32, '\0');
        std::size_t size = key.size();
        EVP_PKEY_get_raw_public_key(m_key.get(), reinterpret_cast<unsigned char*>(key.data()), &size);
        std::string address = m_server.address("");
        address.pop_back();
        return {address, EncryptUtil::Base64(key), std::move(tables)};
    }
    int questions() const { return m_server.questions; }
private:
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> m_key{
        EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr,
                                     reinterpret_cast<const unsigned char*>("a key that only this test knows."), 32),
        &EVP_PKEY_free};
    WebServer m_server;
};
} // namespace game
