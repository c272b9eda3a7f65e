package com.vorn.pasko.rarozizaBV;

import java.io.IOException;
import java.io.InputStream;
import java.io.Reader;
import java.net.HttpURLConnection;
import java.net.URL;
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
        // Without a clear answer, the order may have been booked. So never call it refused then.
        String message = "The pay service does not answer. Your gold may still arrive.";
        try {
            HttpURLConnection page = (HttpURLConnection) new URL(address).openConnection();
            page.setConnectTimeout(3000);
            page.setReadTimeout(3000);
            // If the connection breaks before the answer, Java may repeat the request. This number tells the service
            // that it is the same order.
            page.setRequestProperty("Order", UUID.randomUUID().toString());
            if (page.getResponseCode() == 404) message = "The pay service has not taken the order.";
            if (page.getResponseCode() == 200) {
                try (InputStream answer = page.getInputStream()) {
                    byte[] bytes = answer.readAllBytes();
                    String text = new String(bytes, StandardCharsets.UTF_8);
                    // The service answers with plain text. A web page comes from elsewhere, for example from the login
                    // of a hotel's Wi-Fi.
                    boolean isPage = text.isBlank() || text.stripLeading().startsWith("<");
                    if (!isPage && bytes.length >= page.getContentLength()) message = text;
                }
            }
        } catch (IOException e) {
            // the answer is lost, so the message stays
        }
        Shell.showMessage(message);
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
