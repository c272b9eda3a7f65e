import java.util.Arrays;

/**
 * Calls a method of the Java application, and prints the result. The first argument is the method's name. The other
 * arguments are passed to the method. If the method starts other programs, like a browser, `Call` waits until they have
 * ended. The system property "package" names the package's folder.
 */
final class Call {
    public static void main(String[] arguments) throws ReflectiveOperationException {
        String[] texts = Arrays.copyOfRange(arguments, 1, arguments.length);
        Class<?>[] types = new Class<?>[texts.length];
        Arrays.fill(types, String.class);
        var folder = Class.forName("com.vorn.pasko.rarozizaBV.Shell").getDeclaredField("packageFolder");
        folder.setAccessible(true);
        folder.set(null, System.getProperty("package"));
        for (String type : new String[] {"Kep_Vorn", "GameTools"})
            for (var method : Class.forName("com.vorn.pasko.rarozizaBV." + type).getMethods())
                if (method.getName().equals(arguments[0]) && Arrays.equals(method.getParameterTypes(), types)) {
                    Object answer = method.invoke(null, (Object[]) texts);
                    if (answer != null) System.out.print(answer);
                }
        ProcessHandle.current().children().forEach(browser -> browser.onExit().join());
    }
}
