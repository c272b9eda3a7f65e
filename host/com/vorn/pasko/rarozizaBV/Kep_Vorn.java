package com.vorn.pasko.rarozizaBV;

import com.vorn.jni.tool.KepVornJniTool;
import java.io.IOException;
import java.net.Inet4Address;
import java.net.NetworkInterface;
import java.net.SocketException;
import java.net.URLDecoder;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.List;
import java.util.UUID;
import java.util.regex.Pattern;

/**
 * Stands for the device and for the distribution channel. The game calls these functions by name. Most getters return
 * the preference with their own name. The login of an outside platform succeeds at once. Its account is the preference
 * "platformAccount", or "traveller" if there is no such preference. If the preference is empty, the login never ends.
 */
public final class Kep_Vorn {
    private Kep_Vorn() {}

    // The distribution channel, and the version of the game.
    public static String getChanelPlatForm() { return Preferences.get("getChanelPlatForm", "vorn"); }
    public static String getChanelPlatFormPay() { return Preferences.get("getChanelPlatFormPay", "webpay"); }
    public static String getChanelPlatFormPwdUi() { return Preferences.get("getChanelPlatFormPwdUi"); }
    public static String getServerFlag() { return Preferences.get("getServerFlag", "zh"); }
    public static String getGameVersionName() { return Preferences.get("getGameVersionName", "1.7.4.0"); }
    public static String getTrueVersion() { return Preferences.get("getTrueVersion", "1.8.5.0"); }
    public static String getGameVersionCode() { return Preferences.get("getGameVersionCode", "1740"); }
    public static String getSysItemState() { return Preferences.get("getSysItemState", "false"); }
    public static String get_surpport_tourist() { return Preferences.get("get_surpport_tourist", "false"); }

    /**
     * If the player has no account yet, the sample world normally logs him in as the newcomer. If the preference
     * "regionalLogin" is true, the platform logs him in, as in the regional edition.
     */
    public static void gameBegin(String unused) {
        // Only in the sample world, because "newcomer" is one of its accounts.
        boolean isSampleWorld = System.getProperty("sample.settings") != null;
        if (isSampleWorld && getChanelPlatForm().equals("vorn") && getAccountInfo().isEmpty()) logIn("newcomer");
        if (!Boolean.parseBoolean(Preferences.get("regionalLogin")) || !logIn()) return;
        vn.hulb.fennimormb.KepVornJniTool.CppVnLoginGame();
    }

    // The device.
    public static String getSdCardPath() { return Preferences.get("getSdCardPath", Preferences.folder + "/files/"); }
    public static String getDeveiceId() {
        String id = Preferences.get("getDeveiceId");
        if (id.isEmpty()) Preferences.set("getDeveiceId", id = UUID.randomUUID().toString().replace("-", ""));
        return id;
    }
    public static String getLocalIPStr() {
        try {
            return NetworkInterface.networkInterfaces()
                    .flatMap(NetworkInterface::inetAddresses)
                    .filter(address -> address instanceof Inet4Address && !address.isLoopbackAddress())
                    .findFirst().map(address -> address.getHostAddress()).orElse("127.0.0.1");
        } catch (SocketException e) {
            return "127.0.0.1";
        }
    }
    public static String getEffectSound() { return Preferences.get("getEffectSound", "0.5"); }
    public static void setEffectSound(String volume) { Preferences.set("getEffectSound", volume); }
    public static String getBackSound() { return Preferences.get("getBackSound", "0.5"); }
    public static void setBackSound(String volume) { Preferences.set("getBackSound", volume); }
    public static boolean isConnectWifi() { return Boolean.parseBoolean(Preferences.get("isConnectWifi", "true")); }
    public static boolean isInWifiStaus() { return isConnectWifi(); }
    public static void goToWifi() { notHere("The settings of the wireless network"); }
    public static void installGameAPK() { notHere("The installation of the update"); }
    private static String clipboard = "";
    public static String getClipInfo() { return clipboard; }
    public static void saveClipInfo(String text) { clipboard = text; }

    // Numbers that the game keeps for one login name on one server.
    private static String owner = "";
    public static void initPreferences(String userName, String serverId) { owner = userName + "@" + serverId + "/"; }
    public static void setValuePreferences(String key, int value) { Preferences.set(owner + key, Integer.toString(value)); }
    public static int getValuePreferences(String key) {
        // On the first server of the sample world, the newcomer and the veteran have seen all guides, except those of
        // the war for the world. The number 999 marks a guide as seen, because no guide has so many stages.
        boolean isSeen = owner.matches("(newcomer|veteran)@(?!2).*") && key.matches("\\d+|guideIding");
        try {
            return Integer.parseInt(Preferences.get(owner + key, isSeen ? "999" : "0"));
        } catch (NumberFormatException e) {
            return 0;
        }
    }
    public static void removePreferences(String key) { Preferences.set(owner + key, null); }
    // Times that the game keeps.
    public static void setDayOnelieTime(String key, String value) { Preferences.set("getDayOnelieTime/" + key, value); }
    public static String getDayOnelieTime(String key) { return Preferences.get("getDayOnelieTime/" + key); }
    public static void checkAddTime(long unixTime) { Preferences.set("checkAddTime", Long.toString(unixTime)); }

    // Texts. The limits for typing are ignored here, because the game checks them itself.
    public static void setEditNum(int characters) {}
    public static void setIsNumOnly(boolean only) {}
    public static float measureText(String text, String font, int size) { return Shell.measureText(text, size); }
    public static String getSubStr(String text, int start, int count) {
        return text.codePoints().skip(Math.max(start, 0)).limit(Math.max(count, 0))
                .collect(StringBuilder::new, StringBuilder::appendCodePoint, StringBuilder::append).toString();
    }
    private static final Pattern escaped = Pattern.compile("\\\\u([0-9a-fA-F]{4})");
    public static String decodeUnicode(String text) {
        return escaped.matcher(text).replaceAll(found -> {
            char character = (char) Integer.parseInt(found.group(1), 16);
            return character == '\\' || character == '$' ? "\\" + character : Character.toString(character);
        });
    }
    public static String getEncodeString(String text, String charset) { return URLEncoder.encode(text, StandardCharsets.UTF_8); }
    public static String getNoEncodeString(String text, String charset) { return URLDecoder.decode(text, StandardCharsets.UTF_8); }
    public static boolean isUserNameRight(String text) { return text.matches("[A-Za-z0-9_]{4,20}"); }
    public static boolean isPassWordRight(String text) { return text.matches("[!-~]{6,20}"); }
    public static boolean isArmyGroupNameRight(String text) { return text.matches("[\\p{L}\\p{N}]{1,12}"); }
    public static boolean isAreaFlagNameRight(String text) { return isArmyGroupNameRight(text); }

    // The player's account, role and server.
    public static String getAccountInfo() { return Preferences.get("getAccountInfo"); }
    public static void setAccountInfo(String name) { Preferences.set("getAccountInfo", name); }
    /** A new name for each new account. Otherwise a second new player would get the role of the first. */
    public static String getNewAccountInfo() {
        return Preferences.get("getNewAccountInfo", "new" + java.util.UUID.randomUUID().toString().substring(0, 8));
    }
    public static String getVornId() { return Preferences.get("getVornId"); }
    public static void setVornId(String id) { Preferences.set("getVornId", id); }
    public static String getVornPw() { return Preferences.get("getVornPw"); }
    public static void setVornPw(String password) { Preferences.set("getVornPw", password); }
    public static void setQuoltaAcc(String name) { Preferences.set("getQuoltaAcc", name); }
    public static void setQuoltaPwd(String password) { Preferences.set("getQuoltaPwd", password); }
    public static String getServerId() { return Preferences.get("getServerId"); }
    public static void setServerId(String id) { Preferences.set("getServerId", id); }
    public static String getServerIp() { return Preferences.get("getServerIp"); }
    public static void setServerIp(String address) { Preferences.set("getServerIp", address); }
    public static void setServerPort(String port) { Preferences.set("getServerPort", port); }
    public static void setServerName(String name) { Preferences.set("getServerName", name); }
    public static void setIsWalled(String walled) { Preferences.set("getIsWalled", walled); }
    public static void clearInfos(String unused) {
        for (String name : new String[] {"getAccountInfo", "getVornId", "getVornPw", "getServerId"}) Preferences.set(name, null);
    }
    public static void setKepLoginName(String name) { Preferences.set("getKepLoginName", name); }
    public static void setKepRoleName(String name) { Preferences.set("getKepRoleName", name); }
    public static void setKepServerId(String id) { Preferences.set("getKepServerId", id); }
    public static void setKepGoldenCoins(String amount) { Preferences.set("getKepGoldenCoins", amount); }

    // Logins of outside platforms.
    private static String end = "";
    private static boolean logIn() { return logIn("traveller"); }
    private static boolean logIn(String usually) {
        String account = Preferences.get("platformAccount", usually);
        if (account.isEmpty()) return false;
        setAccountInfo(account);
        end = "true";
        return true;
    }
    private static String started() {
        end = "";
        logIn();
        return "";
    }
    public static String loginSdk() { return started(); }
    public static String loginzarvo() { return started(); }
    public static String sinaLogin() { return started(); }
    public static String getYoxCurOpenId() { return started(); }
    public static String getDorlimCurOpenId() { return started(); }
    public static void faceBookLogin(String unused) { started(); }
    public static void getWebLoginAccount() { started(); }
    public static String getIsLoginEnd() { return end; }
    public static String getIsSDKLoginEnd() { return end; }
    public static String getIsPeltoLoginEnd() { return end; }
    public static String getIsGetSinaUserIdEnd() { return end; }
    public static String isGetYoxOpenEnd() { return end; }
    public static String isGetDorlimOpenEnd() { return end; }
    public static String getIsSessionValid() { return Boolean.toString(!getAccountInfo().isEmpty()); }
    public static String getIsAgreed() { return Preferences.get("getIsAgreed", "true"); }
    public static String getSinaUserId() { return getAccountInfo(); }
    public static String getYoxOpenIdString() { return getAccountInfo(); }
    public static String getDorlimOpenIdString() { return getAccountInfo(); }
    public static String getNickName() { return Preferences.get("getNickName", getAccountInfo()); }
    public static void getAccessToken(String text) {}

    // Changes of the account, logouts, and reports about the player's role.
    public static String getIsChangeAccEnd() { return Preferences.get("getIsChangeAccEnd", "true"); }
    public static String isSwithAccEnd() { return Preferences.get("isSwithAccEnd", "true"); }
    public static String isSwithSuc() { return Preferences.get("isSwithSuc", "true"); }
    public static String isCancelEnd() { return Preferences.get("isCancelEnd", "true"); }
    public static void changeAccSdk() {
        if (logIn()) KepVornJniTool.ExchangeAcc();
    }
    public static void logoutFromSdk() { setAccountInfo(""); }
    public static void SdkAccountLogout() { logoutFromSdk(); }
    public static void logoutTralbo(String unused) { logoutFromSdk(); }
    public static void unregister(String unused) { logoutFromSdk(); }
    public static void sendExtInfoToServer(String a, String b, String c, String d, String e, String f) {}
    public static void sendExtInfoToServer(String a, String b, String c, String d, String e, String f, String g) {}
    public static void sendExtInfoToServer(String a, String b, String c, String d, String e, String f, String g, String h) {}

    // Payment.
    public static void toPay(String address) {
        if (SamplePay.open(address)) return;
        if (address.matches("https?://.*") && System.getenv("DISPLAY") != null) {
            try {
                new ProcessBuilder(address.contains("?") ? toOwnPage(address) : List.of("xdg-open", address)).start();
                return;
            } catch (IOException e) {
                // the page can't be opened, so the message below appears
            }
        }
        notHere("The page");
    }
    /**
     * Puts the address into a file. The address may contain the password, and all users can read the arguments of a
     * program.
     */
    private static List<String> toOwnPage(String address) throws IOException {
        Path page = Preferences.folder.resolve("page" + UUID.randomUUID() + ".html");
        String link = address.replace("&", "&amp;").replace("\"", "&quot;").replace("<", "&lt;");
        String text = "<meta charset=\"utf-8\"><meta http-equiv=\"refresh\" content=\"0; url=" + link + "\">";
        WholeFile.write(page, text.getBytes(StandardCharsets.UTF_8));
        return List.of("sh", "-c", "xdg-open \"$0\"; sleep 60; rm \"$0\"", page.toString());
    }
    public static void toPayYuenan(String unused) { paySDK(); }
    private static String toEncode = "";
    public static void setEncodeStr(String text) { toEncode = text; }
    public static String getEncodeStr() { return URLEncoder.encode(toEncode, StandardCharsets.UTF_8); }
    public static void setPayInfo(String text) {}
    /** `order` is a list with commas: login name, server, role, and for a month card also its price and type. */
    public static void openPaySdk(String order) {
        String[] fields = (order + ",0,0,0,0").split(",");
        pay(fields[1], fields[0], fields[3], fields[4]);
    }
    public static void paySDK() { notHere("The channel's pay service"); }
    public static void pay3sdk(String userName, String serverId) { pay(serverId, userName, "0", "0"); }
    public static void pay3sdk(String userName, String serverId, String info) { pay3sdk(userName, serverId); }
    public static void useOtherPaySDK(String accountId, String serverId, String userName) { pay3sdk(userName, serverId); }
    public static void payFromSdk(String accountId, String serverId, String loginName, String roleName, String payType,
                                  String amount) {
        pay(serverId, loginName, amount, payType);
    }
    private static void pay(String serverId, String loginName, String amount, String payType) {
        // If the game passes no login name, use the one of the last login.
        String payer = loginName.isEmpty() ? getAccountInfo() : loginName;
        if (!SamplePay.throughChannel(serverId, payer, amount, payType)) paySDK();
    }

    // Friends, sharing and other services of the platforms.
    public static String getFriendsJson() {
        return Preferences.get("getFriendsJson", "{\"friends_info\":[{\"user_id\":70000000003,\"nickname\":\"Lan\"},"
            + "{\"user_id\":70000000004,\"nickname\":\"Bo\"}]}");
    }
    public static String getAppFriendsJson() { return Preferences.get("getAppFriendsJson", "{}"); }
    public static String getFriendsInfoJson() { return Preferences.get("getFriendsInfoJson", "{}"); }
    public static String getProfile_image_url() { return Preferences.get("getProfile_image_url"); }
    public static String getHashed_talk_user_id() { return Preferences.get("getHashed_talk_user_id"); }
    public static String getMessage_blocked() { return Preferences.get("getMessage_blocked", "false"); }
    private static String messageSent = "";
    public static String getIsSendPeltoMsgSuc() { return messageSent; }
    public static void sendGiftoFriend(String friendAndMessage) { messageSent = "true"; }
    public static void invitedFriend(String friendAndMessage) { messageSent = "true"; }
    public static void peltoStory(String text) { messageSent = "true"; }
    private static String couponAnswer = "";
    public static void peLtoGetActivationCode(String coupon) { couponAnswer = Preferences.get("couponAnswer", "ok"); }
    public static String getActivationCodeJson() { return couponAnswer; }
    // Sharing needs a connected platform. Functions like `yoxShared` connect one.
    public static String getYoxWeiboAccessToken() { return Preferences.get("getYoxWeiboAccessToken"); }
    public static String getSinaWeiboAccessToken() { return Preferences.get("getSinaWeiboAccessToken"); }
    public static String isRenrenOk() { return Preferences.get("isRenrenOk"); }
    public static void yoxShared(String unused) { Preferences.set("getYoxWeiboAccessToken", "connected"); }
    public static void sinaShared(String unused) { Preferences.set("getSinaWeiboAccessToken", "connected"); }
    public static void renrenShared(String unused) { Preferences.set("isRenrenOk", "connected"); }
    public static void yoxSharedNode(String text) { notHere("The platform that shares this"); }
    public static void sinaSharedNode(String text) { notHere("The platform that shares this"); }
    public static void renrenSharedNode(String text) { notHere("The platform that shares this"); }
    public static void openDocument(String unused) { notHere("The channel's notice"); }
    public static void openTralboApp(String unused) { notHere("The channel's application"); }
    public static void openCenterSdk() { notHere("The channel's centre"); }
    public static void resetFloaticon(int number) {}
    public static void setMsgPush() {}

    private static void notHere(String what) { Shell.showMessage(what + " opens on a telephone only."); }
}
