package com.vorn.jni.tool;

/** Calls into the game, for the thread that draws. */
public final class KepVornJniTool {
    private KepVornJniTool() {}

    public static native void MelkoSdkTest(int number);

    public static native void MelkoTestStr(String text);

    /** Another account has logged in with the channel. */
    public static native void ExchangeAcc();

    /** Whether a server with an address is chosen. */
    public static native boolean GetConnectServer();

    public static native void DirectorEnd();
}
