package app.kestova;

/** What tests expect. Each passed one is a line, which `scripts/android/test.ts` counts; a failed one ends its test. */
public final class Check {
  public interface Work {
    void run() throws Exception;
  }

  public static void expect(String what, Object wanted, Object found) {
    if (!wanted.equals(found)) throw new AssertionError(what + ": " + found + " instead of " + wanted);
    System.out.println("ok " + what);
  }

  public static void fails(String what, Work work) {
    try {
      work.run();
    } catch (Exception expected) {
      System.out.println("ok " + what);
      return;
    }
    throw new AssertionError(what + ": nothing failed");
  }
}
