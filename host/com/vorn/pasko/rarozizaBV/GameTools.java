package com.vorn.pasko.rarozizaBV;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;

/**
 * Functions of the device that the game calls by name. They are about files, blocked words, messages, settings and
 * accounts.
 */
public final class GameTools {
    private GameTools() {}

    /** The path of a file in the folder, or null if the name leads out of the folder. */
    private static Path within(Path folder, String name) {
        Path path = folder.resolve(name).normalize();
        return path.startsWith(folder) ? path : null;
    }

    private static Path stored(String name) {
        return within(Path.of(Kep_Vorn.getSdCardPath()), name);
    }
    private static Path packaged(String name) {
        return within(Path.of(Shell.packageFolder, "assets").toAbsolutePath(), name);
    }

    public static void createDir(String name) {
        try {
            Path directory = stored(name);
            if (directory != null) Files.createDirectories(directory);
        } catch (IOException e) {
            System.err.println("no directory " + name + ": " + e.getMessage());
        }
    }

    /**
     * Copies a file from the package into the storage directory. If that fails, it deletes the old copy, so that the
     * game reads the package's file. The game downloads files that the package lacks.
     */
    public static void CopySingleFile(String name) {
        Path from = packaged(name), to = stored(name);
        if (from == null || to == null || !Files.isRegularFile(from)) return;
        try {
            Files.createDirectories(to.getParent());
            WholeFile.write(to, Files.readAllBytes(from));
        } catch (IOException e) {
            System.err.println(name + " was not copied: " + e.getMessage());
            to.toFile().delete();
        }
    }

    /** "true" if the text contains a blocked word. The preference "blockedWords" lists them, separated by blanks. */
    public static String getWordsIsIn(String text) {
        for (String word : Preferences.get("blockedWords").split(" "))
            if (!word.isEmpty() && text.contains(word)) return "true";
        return "false";
    }

    public static String isDebugAble() { return Preferences.get("isDebugAble", "false"); }
    public static String isSmall() { return Preferences.get("isSmall", "false"); }
    public static void showMsg(String text) { Shell.showMessage(text); }

    // The game stores copies of the package's tables. "isNeedCheck" is the version of the game that has last checked
    // them.
    public static String isNeedCheck() { return Preferences.get("isNeedCheck"); }
    public static void setIsNeedCheck(String version) { Preferences.set("isNeedCheck", version); }
    private static String checkedFile = "";
    public static void setIsFileNeedCheckName(String file) { checkedFile = file; }
    /** "true" if the package has another table than the copy, until the game has renewed the copy. */
    public static String isFileNeedCheck() {
        Path table = packaged(checkedFile), copy = stored(checkedFile);
        try {
            return Boolean.toString(table == null || copy == null || Files.mismatch(table, copy) >= 0);
        } catch (IOException e) {
            return "true";
        }
    }
    public static void setIsFileNeedCheck(String file) {}  // a renewed copy is equal to the package's table

    // Accounts that the login screens save.
    public static String getAccname() { return Preferences.get("getAccname"); }
    public static void setAccname(String name) { Preferences.set("getAccname", name); }
    public static String getAccpwd() { return Preferences.get("getAccpwd"); }
    public static void setAccpwd(String password) { Preferences.set("getAccpwd", password); }
    public static void setTempAccname(String name) { Preferences.set("tempAccname", name); }
    public static void setTempAccToken(String token) { Preferences.set("tempAccToken", token); }
}
