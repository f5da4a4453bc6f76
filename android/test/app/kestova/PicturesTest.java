package app.kestova;

import static app.kestova.Check.expect;

import android.app.Activity;
import android.content.ClipData;
import android.content.ContentResolver;
import android.content.Intent;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.webkit.PermissionRequest;
import android.webkit.ValueCallback;
import android.webkit.WebChromeClient;
import android.webkit.WebView;
import app.kestova.pictures.Album;
import app.kestova.pictures.PicturesBridge;
import java.io.File;
import java.nio.file.Files;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;

/** The album, the camera and the choice of photos; `e2e/android/` saves and shares a picture. */
public final class PicturesTest {
  private static final MainActivity window = new MainActivity();

  public static void main(String[] arguments) throws Exception {
    window.onCreate(null);
    PicturesBridge bridge = (PicturesBridge) WebView.bridges.get("kestovaPictures");
    fillAlbum(bridge);
    useCamera(bridge);
    choosePhotos();
  }

  private static void fillAlbum(PicturesBridge bridge) throws Exception {
    File picture = new File(window.getFilesDir(), "download.jpg");
    byte[] content = {(byte) 0x89, 'P', 'N', 'G', 13, 10, 26, 10, 1, 2, 3};
    Files.write(picture.toPath(), content);
    File album = new File(Environment.getExternalStorageDirectory(), "Pictures/Kestova");

    expect("the album is free", true, bridge.mayFillAlbum());
    Build.VERSION.SDK_INT = 28;
    expect("on older phones after a question", false, bridge.mayFillAlbum());
    for (int version : new int[] {28, 34}) {
      Build.VERSION.SDK_INT = version;
      Album.add(window, picture, "Kestova");
      File saved = album.listFiles()[0];
      expect("a picture is named by its content", true, saved.getName().matches("Kestova_\\d+\\.png"));
      expect("and whole", content.length + 0L, saved.length());
      saved.delete();
    }
    ContentResolver.isFull = true;
    Check.fails("a full phone takes none", () -> Album.add(window, picture, "Kestova"));
    ContentResolver.isFull = false;
    Files.write(picture.toPath(), "404 Not Found".getBytes());
    Check.fails("a text is no picture", () -> Album.add(window, picture, "Kestova"));
    expect("nothing is left of either", 0, album.list().length);
  }

  private static void choosePhotos() {
    Uri first = Uri.parse("content://photos/1");
    Uri second = Uri.parse("content://photos/2");
    ClipData both = ClipData.newRawUri("", first);
    both.addItem(new ClipData.Item(second));
    Intent many = new Intent();
    many.setClipData(both);
    expect("several photos arrive in their order", Arrays.asList(first, second), choose(Activity.RESULT_OK, many));
    expect("one does too", Arrays.asList(first), choose(Activity.RESULT_OK, new Intent().setData(first)));
    expect("or none", Arrays.asList(), choose(Activity.RESULT_CANCELED, null));
  }

  private static List<Uri> choose(int result, Intent chosen) {
    List<Uri> photos = new ArrayList<>();
    ValueCallback<Uri[]> answer = addresses -> {
      if (addresses != null) photos.addAll(Arrays.asList(addresses));
    };
    WebView.chrome.onShowFileChooser(null, answer, new WebChromeClient.FileChooserParams() {
      @Override public int getMode() { return MODE_OPEN_MULTIPLE; }
      @Override public String[] getAcceptTypes() { return new String[] {"image/*"}; }
      @Override public boolean isCaptureEnabled() { return false; }
      @Override public CharSequence getTitle() { return null; }
      @Override public String getFilenameHint() { return null; }
      @Override public Intent createIntent() { return new Intent(); }
    });
    window.onActivityResult(window.visitCode, result, chosen);
    return photos;
  }

  private static void useCamera(PicturesBridge bridge) {
    Activity.isWilling = false;
    expect("the user refuses the camera", false, CameraQuestion.ask(AppPage.ORIGIN + "/", PermissionRequest.RESOURCE_VIDEO_CAPTURE));
    expect("for good", true, bridge.isCameraBlocked());
    Activity.isWilling = true;
    expect("another page gets none", false, CameraQuestion.ask("https://example.com/", PermissionRequest.RESOURCE_VIDEO_CAPTURE));
    expect("nor does anybody hear", false, CameraQuestion.ask(AppPage.ORIGIN + "/", PermissionRequest.RESOURCE_AUDIO_CAPTURE));
    expect("nobody was asked for those", false, Activity.hasPermission);
    expect("the user allows the camera", true, CameraQuestion.ask(AppPage.ORIGIN + "/", PermissionRequest.RESOURCE_VIDEO_CAPTURE));
  }
}
