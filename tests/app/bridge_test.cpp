// Tests the calls to Java, the encryption and the digests.
#include <gtest/gtest.h>

#include "app/CCGameSysTools.h"
#include "app/device.h"
#include "app/Settings.h"
#include "engine/Files.h"
#include "support/projectFolder.h"
#include "support/Stage.h"

namespace {

// Turns pairs of hexadecimal digits into bytes: "0aff" gives two, 10 and 255. A single digit at
// the end is dropped.
std::string bytes(std::string_view hexadecimal) {
    std::string all;
    for (size_t i = 0; i + 1 < hexadecimal.size(); i += 2)
        all += char(std::stoi(std::string(hexadecimal.substr(i, 2)), nullptr, 16));
    return all;
}

// Switches debugging on while the object lives. The setting is global, so the destructor clears it
// for the tests that follow.
struct DebugOn {
    DebugOn() { GlobelValue::s_isOpenDebug = "true"; }
    ~DebugOn() { GlobelValue::s_isOpenDebug.clear(); }
};

TEST(JavaBridge, MissingJavaMethodsAreReplacedByDefaultValues) {
    Stage stage;
    // The default is an empty text, zero or false, but `isPassWordRight` answers true.
    EXPECT_EQ(CCGameSysTools::getInfo("getVornId"), "");
    EXPECT_EQ(CCGameSysTools::jniGetValue("guideIding"), 0);
    EXPECT_EQ(CCGameSysTools::measureText("text", "DroidSans-Bold", 20), 0);
    EXPECT_FALSE(CCGameSysTools::isInWifiStaus());
    EXPECT_TRUE(CCGameSysTools::isPassWordRight("secret"));
    // The second number is a length, so 3 characters from position 2 are "cde". A start behind the
    // end gives an empty text.
    EXPECT_EQ(CCGameSysTools::subStr("abcdef", 2, 3), "cde");
    EXPECT_EQ(CCGameSysTools::subStr("abc", 7, 3), "");
}

TEST(JavaBridge, CallsUseTheExactSignatureOfTheJavaMethod) {
    Stage stage;
    CCGameSysTools::jniSetValue("guideIding", 3);
    CCGameSysTools::checkAddTime(1700000000);
    CCGameSysTools::setIsNumOnly(false);
    CCGameSysTools::measureText("text", "font", 20);
    const std::string type = "com/vorn/pasko/rarozizaBV/Kep_Vorn.";
    EXPECT_EQ(stage.device.signatures,
              (std::vector<std::string>{type + "setValuePreferences(Ljava/lang/String;I)V", type + "checkAddTime(J)V",
                                        type + "setIsNumOnly(Z)V",
                                        type + "measureText(Ljava/lang/String;Ljava/lang/String;I)F"}));
    // Read after the comparison, because another call could add to the recorded signatures.
    EXPECT_EQ(CCGameSysTools::jniGetValue("guideIding"), 3);
}

// An app for phones needs the methods of the classes in host/. `Device` reports those that are missing there.
TEST(JavaBridge, TheJavaApplicationHasNoMethodThatTheGameNeverCalls) {
    std::string sources;
    for (const auto& file : std::filesystem::recursive_directory_iterator(projectFolder() / "src"))
        if (file.is_regular_file()) sources += Files::readAt(file.path()).value_or("");
    // Without this check, an empty list would let the loop pass without testing anything.
    EXPECT_FALSE(Device::known().empty());
    for (const std::string& signature : Device::known()) {
        const size_t name = signature.find('.') + 1;
        // The name stands between the dot and the parenthesis. The quotation marks keep it from
        // matching inside a longer name.
        const std::string quoted = '"' + signature.substr(name, signature.find('(') - name) + '"';
        EXPECT_NE(sources.find(quoted), sources.npos) << signature;
    }
}

TEST(JavaBridge, SomeAppStoresReceiveMoreDataAboutThePlayerThanOthers) {
    const std::pair<const char*, const char*> cases[] = {{"zarvotg", "sendExtInfoToServer(1, 2, 3, 4, 5, 6, 8)"},
                                                         {"KEPdumalzarvo", "sendExtInfoToServer(1, 2, 3, 4, 5, 6, 8)"},
                                                         {"keppesk", "sendExtInfoToServer(1, 2, 3, 4, 5, 6, 7, 8)"},
                                                         {"kepmorl", "sendExtInfoToServer(1, 2, 3, 4, 5, 6)"}};
    for (const auto& [channel, call] : cases) {
        // A new stage for each channel starts with an empty list of calls.
        Stage stage;
        GlobelValue::current_chanel_flag = channel;
        CCGameSysTools::sendExtInfoToServer("1", "2", "3", "4", "5", "6", "7", "8");
        EXPECT_EQ(stage.device.calls, std::vector<std::string>{call}) << channel;
    }
    GlobelValue::current_chanel_flag.clear();
}

TEST(JavaBridge, PasswordsNeverAppearInTheLog) {
    Stage stage;
    const DebugOn on;
    testing::internal::CaptureStderr();
    CCGameSysTools::setInfo("setVornPw", "hidden1");
    EXPECT_EQ(CCGameSysTools::getInfo("getVornPw"), "hidden1");
    CCGameSysTools::useJavaMethod("setAccpwd", "hidden2");
    EXPECT_EQ(CCGameSysTools::useJavaMethod("getAccpwd"), "hidden2");
    CCGameSysTools::isPassWordRight("hidden3");
    CCGameSysTools::setInfo("setQuoltaPwd", "hidden4");
    CCGameSysTools::setInfo("setVornId", "player1");
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.find("hidden"), log.npos) << log;
    // These lines prove that something was logged. An empty log would pass the check above, too.
    EXPECT_NE(log.find("setVornPw"), log.npos);
    EXPECT_NE(log.find("player1"), log.npos);
}

// The game's initialization vector is all zeros, but that of the published example isn't. XORing the example's vector
// with the start of the text has the same effect.
TEST(Cipher, MatchesThePublishedAesExample) {
    const std::string file = testing::TempDir() + "cipher_settings.ini";
    // The 64 digits make a key of 32 bytes, the length for AES-256. It is written as raw bytes.
    ASSERT_TRUE(Files::write(file, "cipher_key = " + bytes("603deb1015ca71be2b73aef0857d7781"
                                                           "1f352c073b6108d72d9810a30914dff4")));
    Settings::load(file);
    std::string text = bytes(
        "6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"
        "30c81c46a35ce411e5fbc1191a0a52eff69f2445df4f9b17ad2b417be66c3710");
    // Only the first block changes. In CBC, each later block is combined with the ciphertext
    // before it, not with the vector.
    for (int i = 0; i < 16; ++i) text[size_t(i)] ^= char(i);
    const std::string sealed = CCGameSysTools::AES_CBC_ENCRYPY(text);
    // The text fills four blocks, so the padding adds a fifth that the example doesn't have. Only
    // the first 64 bytes can be compared.
    EXPECT_EQ(sealed.substr(0, 64), bytes("f58c4c04d6e5f1ba779eabfb5f7bfbd69cfc4e967edb808d679f777bc6702c7d"
                                          "39f23369a9d9bacfa530e26304231461b2eb05e2c39be9fcda6c19078c6a9d1b"));
    EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY(sealed), text);
    // Loads the usual settings again, so that later tests don't use this key.
    Settings::load();
}

TEST(Cipher, ADecryptedTextIsTheSameAsTheOriginal) {
    // Padding adds 1 to 16 bytes, so a text of whole blocks grows by a full block: 16 becomes 32,
    // and 100000 becomes 100016.
    const std::pair<size_t, size_t> lengths[] = {{0, 16}, {15, 16}, {16, 32}, {17, 32}, {100000, 100016}};
    for (const auto& [plain, sealed] : lengths) {
        const std::string text(plain, 'x');
        EXPECT_EQ(CCGameSysTools::AES_CBC_ENCRYPY(text).size(), sealed);
        EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY(CCGameSysTools::AES_CBC_ENCRYPY(text)), text);
    }
}

TEST(Cipher, TheBeginningOfCutOffDataIsStillDecrypted) {
    const std::string text(40, 'x');
    const std::string sealed = CCGameSysTools::AES_CBC_ENCRYPY(text);
    // 40 bytes are sealed into 48. Of 47, two whole blocks remain, and both are decrypted. Of
    // exactly 32, the second block could be the one with the padding. It holds none, so only the
    // first comes back.
    EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY(sealed.substr(0, 47)), text.substr(0, 32));
    EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY(sealed.substr(0, 32)), text.substr(0, 16));
    EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY("short"), "");
}

TEST(Digest, MatchesThePublishedMd5Examples) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"abc", "900150983cd24fb0d6963f7d28e17f72"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "57edf4a22be3c955ac49da2e2107b67a"}};
    for (const auto& [text, digest] : cases) {
        std::string raw;
        EXPECT_EQ(CCGameSysTools::getMD5String(text, &raw), digest);
        EXPECT_EQ(raw, bytes(digest));
    }
}

}  // namespace
