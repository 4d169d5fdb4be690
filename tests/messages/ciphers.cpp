#include "messages/address_cipher.h"
#include "messages/key_exchange.h"
#include "messages/md5.h"
#include "tests/messages/sample.h"

TEST(AddressCipher, HidesAllButTheFirstCharacter) {
  std::vector<uint8_t> sent = EncryptAddress("10.0.0.7", "12345678");
  EXPECT_EQ(Hex(sent), "31 60 BB B5 62 12 20 85 00");
  EXPECT_EQ(DecryptAddress(sent, "12345678"), "10.0.0.7");
  EXPECT_EQ(DecryptAddress({}, "12345678"), "");
  EXPECT_EQ(DecryptAddress({0}, "12345678"), "");
}

TEST(RequestHash, JoinsItsFieldsWithBars) {
  EXPECT_EQ(RequestHash({"", "10", "1700000000", "secret"}), "21dde0b91074f5953b679930558c52e2");
}

TEST(KeyExchange, ClientDecryptsWhatTheServerEncrypted) {
  ClientKey client;
  std::vector<uint8_t> publicKey = client.PublicKey();
  ASSERT_EQ(publicKey.size(), 140u);
  EXPECT_EQ(Hex({publicKey.begin(), publicKey.begin() + 7}), "30 81 89 02 81 81 00");
  EXPECT_EQ(Hex({publicKey.end() - 5, publicKey.end()}), "02 03 01 00 01");

  std::vector<uint8_t> secret = {1, 2, 3};
  auto enciphered = Encrypt(secret, publicKey);
  ASSERT_TRUE(enciphered);
  EXPECT_EQ(client.Decrypt(*enciphered), secret);
  enciphered->back() ^= 1;
  EXPECT_NE(client.Decrypt(*enciphered), secret);
  EXPECT_FALSE(Encrypt(secret, {1, 2, 3}));
  EXPECT_FALSE(Encrypt(std::vector<uint8_t>(200), publicKey));
}
