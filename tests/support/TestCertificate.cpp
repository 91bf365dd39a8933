/*
 * Makes two new P-256 keys and two X.509 certificates in memory: a self-signed authority, and a
 * server certificate signed with the authority's key. Both go through one issuing function, and
 * the results leave as PEM text, so the OpenSSL objects are freed when the constructor ends. The
 * authority's private key is not among the texts.
 */
#include "tests/support/TestCertificate.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace {

using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;
using Certificate = std::unique_ptr<X509, void (*)(X509*)>;

Key NewKey() { return {EVP_EC_gen("P-256"), EVP_PKEY_free}; }

// Without an issuer the certificate names itself as one. validFor counts seconds from now and may
// be negative.
Certificate Issue(const char* name, EVP_PKEY* key, X509* issuer, EVP_PKEY* issuerKey, const char* extension,
                  const char* value, long validFor) {
  Certificate certificate(X509_new(), X509_free);
  X509* x = certificate.get();
  // X.509 counts versions from zero: 2 is version 3, which extensions need.
  X509_set_version(x, 2);
  static int serial = 0;
  ASN1_INTEGER_set(X509_get_serialNumber(x), ++serial);
  // With validFor at -3600 the certificate still has a proper range, from 24 hours ago to one hour
  // ago.
  X509_gmtime_adj(X509_getm_notBefore(x), -24 * 3600);
  X509_gmtime_adj(X509_getm_notAfter(x), validFor);
  X509_set_pubkey(x, key);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  X509_set_issuer_name(x, X509_get_subject_name(issuer ? issuer : x));
  X509_EXTENSION* e = X509V3_EXT_conf(nullptr, nullptr, extension, value);
  X509_add_ext(x, e, -1);
  X509_EXTENSION_free(e);
  // The signature covers the fields set above, so it comes last.
  X509_sign(x, issuerKey, EVP_sha256());
  return certificate;
}

template <class Function>
std::string Text(Function&& write) {
  std::unique_ptr<BIO, int (*)(BIO*)> text(BIO_new(BIO_s_mem()), BIO_free);
  write(text.get());
  char* bytes = nullptr;
  // The pointer leads into the BIO's own buffer, which has no closing zero: the text is copied by
  // its size before the BIO is freed.
  const long size = BIO_get_mem_data(text.get(), &bytes);
  return {bytes, size_t(size)};
}

}  // namespace

TestCertificate::TestCertificate(Fault fault) {
  Key authorityKey = NewKey(), key = NewKey();
  Certificate root = Issue("Test authority", authorityKey.get(), nullptr, authorityKey.get(),
                           "basicConstraints", "critical,CA:TRUE", 3600);
  Certificate own = Issue("Test server", key.get(), root.get(), authorityKey.get(), "subjectAltName",
                          fault == Fault::OtherHost ? "DNS:elsewhere.test" : "IP:127.0.0.1,DNS:localhost",
                          fault == Fault::Expired ? -3600 : 3600);
  authority = Text([&](BIO* text) { PEM_write_bio_X509(text, root.get()); });
  certificate = Text([&](BIO* text) { PEM_write_bio_X509(text, own.get()); });
  this->key = Text(
      [&](BIO* text) { PEM_write_bio_PrivateKey(text, key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
}
