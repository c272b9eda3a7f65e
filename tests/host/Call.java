import java.util.Arrays;

/** Calls the device's method of this name with these texts, and prints the result. Waits for a browser that it opens. */
final class Call {
    public static void main(String[] arguments) throws ReflectiveOperationException {
        String[] texts = Arrays.copyOfRange(arguments, 1, arguments.length);
        Class<?>[] types = new Class<?>[texts.length];
        Arrays.fill(types, String.class);
        for (String type : new String[] {"Kep_Vorn", "GameTools"})
            for (var method : Class.forName("com.vorn.pasko.rarozizaBV." + type).getMethods())
                if (method.getName().equals(arguments[0]) && Arrays.equals(method.getParameterTypes(), types)) {
                    Object answer = method.invoke(null, (Object[]) texts);
                    if (answer != null) System.out.print(answer);
                }
        ProcessHandle.current().children().forEach(browser -> browser.onExit().join());
    }
}
