package com.vorn.pasko.rarozizaBV;

/** The desktop application. It loads the game's library and asks it for one frame after the other. */
public final class Shell {
    static String packageFolder;
    private static volatile boolean isLeaving;

    private Shell() {}

    /** Arguments: library, package folder, width, height, script (or an empty text), whether to start in the city. */
    public static void main(String[] arguments) {
        packageFolder = arguments[1];
        int width = Integer.parseInt(arguments[2]);
        int height = Integer.parseInt(arguments[3]);
        String script = arguments[4].isEmpty() ? null : arguments[4];
        System.load(arguments[0]);
        if (!open(packageFolder, width, height, script, Boolean.parseBoolean(arguments[5]))) System.exit(1);
        Thread game = Thread.currentThread();
        Runtime.getRuntime().addShutdownHook(new Thread(() -> leave(game)));
        nativeInit(width, height);
        while (nativeRender() && !isLeaving) {}
        close();
    }

    /** Runs when a signal ends the process, and waits until the game's thread has closed the game. */
    private static void leave(Thread game) {
        isLeaving = true;
        try {
            game.join();
        } catch (InterruptedException e) {
            // the process ends without waiting
        }
    }

    private static native boolean open(String packageFolder, int width, int height, String script, boolean startsInCity);

    private static native void nativeInit(int width, int height);

    /** False once the game has ended. */
    private static native boolean nativeRender();

    /** Ends the process. */
    private static native void close();

    static native float measureText(String text, int size);

    static native void showMessage(String text);
}
