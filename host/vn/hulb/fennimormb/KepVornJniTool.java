package vn.hulb.fennimormb;

/** Calls into the game, for the thread that draws. */
public final class KepVornJniTool {
    private KepVornJniTool() {}

    /** The regional edition's login is through. */
    public static native void CppVnLoginGame();
}
