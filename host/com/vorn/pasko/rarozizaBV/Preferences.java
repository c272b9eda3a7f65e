package com.vorn.pasko.rarozizaBV;

import java.io.IOException;
import java.io.UncheckedIOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.attribute.PosixFilePermissions;
import java.util.TreeMap;
import java.util.regex.Pattern;

/**
 * Settings of the device, the channel and the player. They lie in a file that only the player can read, with a line
 * "name=value" for each. Most getters of `Kep_Vorn` and `GameTools` return the value of the line with their own name.
 * So every channel and edition can be tried. The system property "set.NAME" replaces the value of a line until the game
 * sets a new one. The property "kept.NAME" is written into the file, unless "set.NAME" exists, too.
 */
final class Preferences {
    static final Path folder = folder();
    private static final Path file = folder.resolve("preferences");
    private static final Pattern special = Pattern.compile("[\\\\=\\p{Cntrl}]");
    private static final TreeMap<String, String> values = load();

    static {
        for (String property : System.getProperties().stringPropertyNames()) {
            if (!property.startsWith("kept.")) continue;
            String name = property.substring(5);
            if (System.getProperty("set." + name) == null) set(name, System.getProperty(property));
        }
    }

    private Preferences() {}

    private static Path folder() {
        String named = System.getenv("GAME_FOLDER");
        Path path = named != null ? Path.of(named) : Path.of(System.getProperty("user.home"), ".local/share/warring-kingdoms");
        try {
            Files.createDirectories(path, PosixFilePermissions.asFileAttribute(PosixFilePermissions.fromString("rwx------")));
        } catch (IOException e) {
            throw new UncheckedIOException(e);
        }
        return path.toAbsolutePath();
    }

    /** Escapes a name or a value. Otherwise a line break in a text from a server could add another setting. */
    private static String written(String text) {
        return special.matcher(text).replaceAll(found -> String.format("\\\\u%04x", (int) found.group().charAt(0)));
    }
    /** Removes the escapes. In a line that was written by hand, "\n" also stands for a line break. */
    private static String read(String text) {
        return Kep_Vorn.decodeUnicode(text.replace("\\n", "\n"));
    }

    /** Reads all lines, and skips those without a name or an equals sign. */
    private static TreeMap<String, String> load() {
        TreeMap<String, String> all = new TreeMap<>();
        try {
            byte[] bytes = Files.exists(file) ? Files.readAllBytes(file) : new byte[0];
            for (String line : new String(bytes, StandardCharsets.UTF_8).lines().toList()) {
                int sign = line.indexOf('=');
                String value = Secrets.open(line.substring(sign + 1).strip());
                if (sign > 0) all.put(read(line.substring(0, sign).strip()), read(value));
            }
        } catch (IOException e) {
            System.err.println("the preferences cannot be read: " + e.getMessage());
        }
        return all;
    }

    static String get(String name) {
        return get(name, "");
    }

    static synchronized String get(String name, String otherwise) {
        return System.getProperty("set." + name, values.getOrDefault(name, otherwise));
    }

    static synchronized void set(String name, String value) {
        System.clearProperty("set." + name);
        String old = value == null ? values.remove(name) : values.put(name, value);
        if (java.util.Objects.equals(old, value)) return;
        try {
            StringBuilder lines = new StringBuilder();
            for (var entry : values.entrySet()) {
                String key = entry.getKey(), text = written(entry.getValue());
                lines.append(written(key)).append('=').append(Secrets.isSecret(key) ? Secrets.seal(text) : text).append('\n');
            }
            WholeFile.write(file, lines.toString().getBytes(StandardCharsets.UTF_8));
        } catch (IOException e) {
            System.err.println("the preferences cannot be saved: " + e.getMessage());
        }
    }
}
