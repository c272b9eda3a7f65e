package com.vorn.pasko.rarozizaBV;

import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.GeneralSecurityException;
import java.security.SecureRandom;
import java.util.Arrays;
import java.util.Base64;
import javax.crypto.Cipher;
import javax.crypto.spec.GCMParameterSpec;
import javax.crypto.spec.SecretKeySpec;

/** Encrypts the passwords and tokens in the preferences, with a key that only this installation has. */
final class Secrets {
    private static final String mark = "sealed:";
    private static final int vectorSize = 12, keySize = 32;

    private Secrets() {}

    static boolean isSecret(String name) {
        return name.matches("\\w*([Pp]wd?|Token)");
    }

    static String seal(String text) throws IOException {
        byte[] vector = random(vectorSize);
        byte[] sealed = run(Cipher.ENCRYPT_MODE, vector, text.getBytes(StandardCharsets.UTF_8));
        byte[] all = Arrays.copyOf(vector, vectorSize + sealed.length);
        System.arraycopy(sealed, 0, all, vectorSize, sealed.length);
        return mark + Base64.getEncoder().encodeToString(all);
    }

    /**
     * Decrypts a value. Unencrypted values, like passwords that were written by hand, stay as they are. If a value was
     * encrypted with another key, it is lost, and the result is an empty text.
     */
    static String open(String text) {
        if (!text.startsWith(mark)) return text;
        try {
            byte[] all = Base64.getDecoder().decode(text.substring(mark.length()));
            byte[] sealed = Arrays.copyOfRange(all, vectorSize, all.length);
            return new String(run(Cipher.DECRYPT_MODE, Arrays.copyOf(all, vectorSize), sealed), StandardCharsets.UTF_8);
        } catch (IllegalArgumentException | IllegalStateException | IOException e) {
            return "";
        }
    }

    private static byte[] run(int mode, byte[] vector, byte[] bytes) throws IOException {
        try {
            Cipher cipher = Cipher.getInstance("AES/GCM/NoPadding");
            cipher.init(mode, new SecretKeySpec(key(), "AES"), new GCMParameterSpec(128, vector));
            return cipher.doFinal(bytes);
        } catch (GeneralSecurityException e) {
            throw new IllegalStateException(e);
        }
    }

    /** Reads the key from its file. If the file is missing or has the wrong size, creates a new key. */
    private static byte[] key() throws IOException {
        Path file = Preferences.folder.resolve("key");
        if (!Files.exists(file) || Files.size(file) != keySize) WholeFile.write(file, random(keySize));
        return Files.readAllBytes(file);
    }

    private static byte[] random(int size) {
        byte[] bytes = new byte[size];
        new SecureRandom().nextBytes(bytes);
        return bytes;
    }
}
