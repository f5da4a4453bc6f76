package app.kestova;

import static app.kestova.Check.expect;

import android.content.Intent;
import android.os.Bundle;
import app.kestova.reminders.Reminders;

public final class MainActivityTest {
  public static void main(String[] arguments) {
    expect("a press that starts the app arrives", "[\"T1\"]", pressesAfter(0, null));
    expect("from the list of recent apps it doesn't come again", "[]", pressesAfter(Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY, null));
    expect("nor when the system restores the window", "[]", pressesAfter(0, new Bundle()));
  }

  private static String pressesAfter(int flags, Bundle saved) {
    MainActivity window = new MainActivity();
    window.intent = new Intent().putExtra(Reminders.PRESSED, "T1").addFlags(flags);
    window.onCreate(saved);
    return window.presses.take();
  }
}
