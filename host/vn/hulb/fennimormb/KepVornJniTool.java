package vn.hulb.fennimormb;

/** A function of the game's library. Only the thread that draws may call it. */
public final class KepVornJniTool {
    private KepVornJniTool() {}

    /** Tells the game that the platform of the regional edition has logged the player in. */
    public static native void CppVnLoginGame();
}
