#include "runtime/tests/RawServer.h"

#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <vector>

namespace runtime {

RawServer::RawServer(std::function<void(int)> script) : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 50);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this, script] {
        std::vector<std::thread> connections;
        for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0;) {
            connections.emplace_back([client, script] {
                script(client);
                close(client);
            });
        }
        for (std::thread& c : connections) c.join();
    });
}

RawServer::~RawServer() {
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
}

bool RawServer::say(int socket, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t sent = send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0) return false;
        bytes.remove_prefix(std::size_t(sent));
    }
    return true;
}

void RawServer::waitForEnd(int socket) {
    char buffer[4096];
    while (recv(socket, buffer, sizeof(buffer), 0) > 0) {
    }
}

std::function<void(int)> untrustedTls(const std::string& certificateFile) {
    std::shared_ptr<SSL_CTX> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(
        name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(context.get(), certificate);
    SSL_CTX_use_PrivateKey(context.get(), key);
    if (BIO* file = certificateFile.empty() ? nullptr : BIO_new_file(certificateFile.c_str(), "w")) {
        PEM_write_bio_X509(file, certificate);
        BIO_free(file);
    }
    X509_free(certificate);
    EVP_PKEY_free(key);
    return [context](int socket) {
        SSL* ssl = SSL_new(context.get());
        SSL_set_fd(ssl, socket);
        char buffer[4096];
        int count = SSL_accept(ssl) == 1 ? SSL_write(ssl, "hello", 6) : 0;
        while (count > 0 && (count = SSL_read(ssl, buffer, sizeof(buffer))) > 0) SSL_write(ssl, buffer, count);
        SSL_free(ssl);
    };
}

}  // namespace runtime
