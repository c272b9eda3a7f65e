package com.vorn.pasko.rarozizaBV;

import java.io.IOException;
import java.io.InputStream;
import java.io.Reader;
import java.net.URL;
import java.net.URLConnection;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.util.HexFormat;
import java.util.Properties;
import java.util.UUID;

/** Pays in the sample world. It replaces the channels' pay services, and the browser that would show a pay page. */
final class SamplePay {
    private static final Properties settings = new Properties();

    static {
        String file = System.getProperty("sample.settings", "");
        if (!file.isEmpty()) {
            try (Reader reader = Files.newBufferedReader(Path.of(file))) {
                settings.load(reader);
            } catch (IOException e) {
                // without the settings nothing can be paid
            }
        }
    }

    private SamplePay() {}

    /** Pays with the distribution channel. False if the game doesn't use the sample world's pay service. */
    static boolean throughChannel(String serverId, String loginName, String amount, String payType) {
        String sign = md5(serverId + loginName + amount + payType + settings.getProperty("card_pay_signing_key"));
        return open(settings.getProperty("web_pay_address") + "/channel/pay?server_id=" + encoded(serverId) + "&login_name="
                + encoded(loginName) + "&amount=" + encoded(amount) + "&paytype=" + encoded(payType) + "&sign=" + sign);
    }

    /**
     * Opens a pay page of the sample world, and returns false for any other page. No message shows the address, because
     * it may contain a password.
     */
    static boolean open(String address) {
        String service = settings.getProperty("web_pay_address");
        if (service == null || !address.startsWith(service)
                || !address.substring(service.length()).matches("/(Mobpay|mobilepay|channel)/.*")) return false;
        try {
            URLConnection page = new URL(address).openConnection();
            page.setConnectTimeout(3000);
            page.setReadTimeout(3000);
            // If the connection breaks before the answer, Java may repeat the request. This number tells the service
            // that it is the same order.
            page.setRequestProperty("Order", UUID.randomUUID().toString());
            try (InputStream answer = page.getInputStream()) {
                Shell.showMessage(new String(answer.readAllBytes(), StandardCharsets.UTF_8));
            }
        } catch (IOException e) {
            Shell.showMessage("The pay service has not taken the order.");
        }
        return true;
    }

    private static String encoded(String text) { return URLEncoder.encode(text, StandardCharsets.UTF_8); }

    private static String md5(String text) {
        try {
            return HexFormat.of().formatHex(MessageDigest.getInstance("MD5").digest(text.getBytes(StandardCharsets.UTF_8)));
        } catch (NoSuchAlgorithmException e) {
            throw new IllegalStateException(e);
        }
    }
}
