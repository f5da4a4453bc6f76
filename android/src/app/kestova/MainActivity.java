package app.kestova;

import android.app.Activity;
import android.content.ActivityNotFoundException;
import android.content.ClipData;
import android.content.ComponentName;
import android.content.Context;
import android.content.Intent;
import android.content.pm.ApplicationInfo;
import android.content.res.Configuration;
import android.graphics.Color;
import android.graphics.Rect;
import android.net.Uri;
import android.os.Bundle;
import android.view.View;
import android.view.ViewGroup;
import android.view.WindowInsets;
import android.webkit.PermissionRequest;
import android.webkit.ValueCallback;
import android.webkit.WebChromeClient;
import android.webkit.WebSettings;
import android.webkit.WebView;
import android.widget.FrameLayout;
import app.kestova.files.FilesBridge;
import app.kestova.files.OwnFiles;
import app.kestova.pictures.Camera;
import app.kestova.pictures.PicturesBridge;
import app.kestova.reminders.AlarmReceiver;
import app.kestova.reminders.Reminders;
import app.kestova.reminders.RemindersBridge;
import app.kestova.system.SystemBridge;
import app.kestova.widgets.WidgetsBridge;
import java.util.Arrays;
import java.util.Collections;
import java.util.List;

/** The one window: the app's page, below transparent system bars. */
public final class MainActivity extends Activity {
  private static final int PICK_FILES = 1;
  private static final int ASK_PERMISSION = 2;
  private static final int VISIT = 3;
  /** Larger texts would leave no room on the main screens. */
  private static final float LARGEST_TEXT = 1.3f;
  /** Layout pixels. The system leaves no more of its height to an app. */
  private static final int EDGE_WIDTH = 40;
  private static final int EDGE_HEIGHT = 200;

  private WebView page;
  private boolean isPageWaiting;
  private boolean isInSight;
  private boolean isEdgeReserved;
  private ValueCallback<Uri[]> fileQuestion;
  /** Notifications that the user pressed, each as `schedule` got it. */
  public final Mailbox presses = new Mailbox();
  /** Addresses below which the manifest promises the app. */
  public final Mailbox links = new Mailbox();
  private final Camera camera = new Camera(this);
  private volatile String insets = "[0,0,0,0]";

  @Override
  protected void onCreate(Bundle saved) {
    super.onCreate(saved);
    FrameLayout frame = new FrameLayout(this);
    frame.setOnApplyWindowInsetsListener((view, all) -> takeInsets(frame, all));
    setContentView(frame);
    setBars(isDark());
    openPage(frame);
    boolean isRepeated = saved != null || (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
    if (!isRepeated) takeNews(getIntent());
    new AlarmReceiver().onReceive(this, null); // somebody who stops an app by force stops its alarms too
  }

  private void followTextSize() {
    float scale = getResources().getConfiguration().fontScale;
    page.getSettings().setTextZoom(Math.round(100 * Math.min(scale, LARGEST_TEXT)));
  }

  private void openPage(ViewGroup frame) {
    frame.removeAllViews();
    if (page != null) page.destroy();
    page = new WebView(this);
    page.setBackgroundColor(getColor(R.color.window));
    page.addOnLayoutChangeListener((view, left, top, right, bottom, leftBefore, topBefore, rightBefore, bottomBefore) -> shareEdge());
    WebSettings settings = page.getSettings();
    settings.setJavaScriptEnabled(true);
    settings.setDomStorageEnabled(true);
    settings.setMediaPlaybackRequiresUserGesture(false);
    settings.setAllowFileAccess(false);
    settings.setAllowContentAccess(false);
    followTextSize();
    // The page is always a secure one; only a server without a certificate needs this.
    boolean isPlain = getResources().getBoolean(R.bool.is_server_plain);
    settings.setMixedContentMode(isPlain ? WebSettings.MIXED_CONTENT_ALWAYS_ALLOW : WebSettings.MIXED_CONTENT_NEVER_ALLOW);
    WebView.setWebContentsDebuggingEnabled((getApplicationInfo().flags & ApplicationInfo.FLAG_DEBUGGABLE) != 0);
    OwnFiles own = new OwnFiles(getFilesDir());
    page.setWebViewClient(new AppPage(this, own, () -> openPage(frame)));
    page.setWebChromeClient(new WebChromeClient() {
      @Override
      public boolean onShowFileChooser(WebView view, ValueCallback<Uri[]> answer, FileChooserParams question) {
        return askForFiles(answer, question);
      }

      @Override
      public void onPermissionRequest(PermissionRequest question) {
        if (AppPage.isOurs(question.getOrigin())) camera.take(question);
        else question.deny();
      }
    });
    page.addJavascriptInterface(new SystemBridge(this), "kestovaSystem");
    page.addJavascriptInterface(new FilesBridge(own), "kestovaFiles");
    page.addJavascriptInterface(new PicturesBridge(this), "kestovaPictures");
    page.addJavascriptInterface(new RemindersBridge(this), "kestovaReminders");
    page.addJavascriptInterface(new WidgetsBridge(this), "kestovaWidgets");
    frame.addView(page);
    isPageWaiting = true;
    startPage();
  }

  /** Not out of sight: when the system needs the page's memory there, it would take it again and again. */
  private void startPage() {
    if (!isInSight || !isPageWaiting) return;
    isPageWaiting = false;
    page.loadUrl(AppPage.ORIGIN + "/");
  }

  @Override
  protected void onStart() {
    super.onStart();
    isInSight = true;
    startPage();
  }

  @Override
  protected void onStop() {
    isInSight = false;
    super.onStop();
  }

  /** Sends the page an event without content; it then asks for what it wants to know. */
  public void tell(String event) {
    runOnUiThread(() -> page.evaluateJavascript("dispatchEvent(new Event('kestova-" + event + "'))", null));
  }

  @Override
  public void onBackPressed() {
    // Before the page has started nobody answers, which counts as "nothing was open".
    page.evaluateJavascript("globalThis.kestovaBack?.()", (isUsed) -> {
      if (!"true".equals(isUsed)) moveTaskToBack(true);
    });
  }

  @Override
  protected void onNewIntent(Intent intent) {
    super.onNewIntent(intent);
    takeNews(intent);
  }

  /** "kestova-permission" follows, once the user has answered. */
  public void askPermission(String permission) {
    runOnUiThread(() -> requestPermissions(new String[] {permission}, ASK_PERMISSION));
  }

  /** Opens a window of the system. "kestova-return" follows, once the user is back. */
  public void visit(Intent intent) {
    runOnUiThread(() -> startActivityForResult(intent, VISIT));
  }

  private void takeNews(Intent intent) {
    if (new ComponentName(this, Reminders.PRESSED).equals(intent.getComponent())) {
      presses.add(intent.getStringExtra(Reminders.PRESSED));
      tell("press");
    } else if (Intent.ACTION_VIEW.equals(intent.getAction()) && intent.getData() != null) {
      links.add(intent.getData().toString());
      tell("link");
    }
  }

  private WindowInsets takeInsets(View frame, WindowInsets all) {
    int bottom = all.getSystemWindowInsetBottom();
    // More than the bars alone: the keyboard is open, and the page ends above it.
    boolean isTyping = bottom > all.getStableInsetBottom();
    // On a phone that lies on its side, the buttons of the system can stand beside it.
    frame.setPadding(all.getSystemWindowInsetLeft(), 0, all.getSystemWindowInsetRight(), isTyping ? bottom : 0);
    float scale = getResources().getDisplayMetrics().density;
    int[] covered = {all.getSystemWindowInsetTop(), 0, isTyping ? 0 : bottom, 0};
    for (int i = 0; i < covered.length; i++) covered[i] = Math.round(covered[i] / scale);
    insets = Arrays.toString(covered);
    tell("insets");
    return all.consumeSystemWindowInsets();
  }

  public String insets() {
    return insets;
  }

  /** Dark signs in the system bars over a light page, and the other way round; the same beside the page. */
  public void setBars(boolean isDark) {
    int behindBars = View.SYSTEM_UI_FLAG_LAYOUT_STABLE | View.SYSTEM_UI_FLAG_LAYOUT_FULLSCREEN | View.SYSTEM_UI_FLAG_LAYOUT_HIDE_NAVIGATION;
    int lightNavigationBar = 0x10; // since Android 8
    int darkSigns = View.SYSTEM_UI_FLAG_LIGHT_STATUS_BAR | lightNavigationBar;
    View ground = getWindow().getDecorView();
    ground.setSystemUiVisibility(isDark ? behindBars : behindBars | darkSigns);
    ground.setBackgroundColor(isDark ? Color.BLACK : Color.WHITE);
  }

  /** The page pulls something in from the left edge. */
  public void reserveEdge(boolean isReserved) {
    isEdgeReserved = isReserved;
    shareEdge();
  }

  /** The system takes a swipe from the edge for "back", but for a part of it that an app may keep. */
  private void shareEdge() {
    float scale = getResources().getDisplayMetrics().density;
    int top = Math.round((page.getHeight() - EDGE_HEIGHT * scale) / 2);
    Rect part = new Rect(0, top, Math.round(EDGE_WIDTH * scale), top + Math.round(EDGE_HEIGHT * scale));
    List<Rect> parts = isEdgeReserved ? Collections.singletonList(part) : Collections.emptyList();
    try {
      WebView.class.getMethod("setSystemGestureExclusionRects", List.class).invoke(page, parts);
    } catch (ReflectiveOperationException missing) {
      // Before Android 10, nobody else wants the swipe.
    }
  }

  public boolean isDark() {
    return (getResources().getConfiguration().uiMode & Configuration.UI_MODE_NIGHT_MASK) == Configuration.UI_MODE_NIGHT_YES;
  }

  @Override
  public void onConfigurationChanged(Configuration configuration) {
    super.onConfigurationChanged(configuration);
    followTextSize();
    tell("appearance");
  }

  private boolean askForFiles(ValueCallback<Uri[]> answer, WebChromeClient.FileChooserParams question) {
    if (fileQuestion != null) fileQuestion.onReceiveValue(null);
    fileQuestion = answer;
    Intent intent = question.createIntent();
    boolean isForMany = question.getMode() == WebChromeClient.FileChooserParams.MODE_OPEN_MULTIPLE;
    intent.putExtra(Intent.EXTRA_ALLOW_MULTIPLE, isForMany);
    try {
      startActivityForResult(intent, PICK_FILES);
      return true;
    } catch (ActivityNotFoundException error) {
      fileQuestion = null;
      return false;
    }
  }

  @Override
  protected void onActivityResult(int request, int result, Intent data) {
    if (request == VISIT) tell("return");
    if (request != PICK_FILES || fileQuestion == null) return;
    fileQuestion.onReceiveValue(result == RESULT_OK && data != null ? filesOf(data) : null);
    fileQuestion = null;
  }

  private static Uri[] filesOf(Intent data) {
    ClipData many = data.getClipData();
    if (many == null) return data.getData() == null ? null : new Uri[] {data.getData()};
    Uri[] files = new Uri[many.getItemCount()];
    for (int i = 0; i < files.length; i++) files[i] = many.getItemAt(i).getUri();
    return files;
  }

  @Override
  public void onRequestPermissionsResult(int request, String[] permissions, int[] results) {
    if (request != ASK_PERMISSION) return;
    camera.answer();
    tell("permission");
  }

  @Override
  protected void onDestroy() {
    page.destroy();
    super.onDestroy();
  }

  /** false: the phone has no program for this address. */
  public static boolean open(Context context, String address) {
    try {
      Intent intent = new Intent(Intent.ACTION_VIEW, Uri.parse(address));
      context.startActivity(intent.addCategory(Intent.CATEGORY_BROWSABLE).addFlags(Intent.FLAG_ACTIVITY_NEW_TASK));
      return true;
    } catch (ActivityNotFoundException | SecurityException error) {
      return false;
    }
  }
}
