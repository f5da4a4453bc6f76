package app.kestova;

import static app.kestova.Check.expect;

import android.content.Intent;
import android.content.res.Configuration;
import android.content.res.Resources;
import android.os.Bundle;
import android.webkit.LooseSettings;
import android.webkit.WebView;
import app.kestova.reminders.Reminders;

public final class MainActivityTest {
  public static void main(String[] arguments) {
    expect("a press that starts the app arrives", "[\"T1\"]", pressesAfter(press(0), null));
    expect("from the list of recent apps it doesn't come again", "[]", pressesAfter(press(Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY), null));
    expect("nor when the system restores the window", "[]", pressesAfter(press(0), new Bundle()));
    expect("another app can't make one up", "[]", pressesAfter(new Intent().putExtra(Reminders.PRESSED, "T1"), null));
    losePage();
    followTextSize();
  }

  private static void followTextSize() {
    MainActivity window = new MainActivity();
    Resources.fontScale = 1.15f;
    window.onCreate(null);
    expect("texts are as large as elsewhere on the phone", 115, LooseSettings.textZoom);
    Resources.fontScale = 2;
    window.onConfigurationChanged(new Configuration());
    expect("but never too large for the main screens", 130, LooseSettings.textZoom);
  }

  private static void losePage() {
    MainActivity window = new MainActivity();
    window.onCreate(null);
    window.onStart();
    ((AppPage) WebView.client).onRenderProcessGone(null, null);
    expect("a page whose process ends starts anew", 2, WebView.reports.size());
    window.onStop();
    ((AppPage) WebView.client).onRenderProcessGone(null, null);
    expect("out of sight it waits", 2, WebView.reports.size());
    window.onStart();
    expect("until the user is back", 3, WebView.reports.size());
  }

  private static Intent press(int flags) {
    return new Intent().setClassName(null, Reminders.PRESSED).putExtra(Reminders.PRESSED, "T1").addFlags(flags);
  }

  private static String pressesAfter(Intent intent, Bundle saved) {
    MainActivity window = new MainActivity();
    window.intent = intent;
    window.onCreate(saved);
    return window.presses.take();
  }
}
