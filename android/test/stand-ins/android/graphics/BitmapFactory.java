package android.graphics;

import java.io.BufferedInputStream;
import java.io.FileInputStream;
import java.io.IOException;
import java.io.InputStream;
import java.net.URLConnection;

public class BitmapFactory {
  public static class Options {
    public boolean inJustDecodeBounds;
    public String outMimeType;
  }

  public static Bitmap decodeFile(String path, Options options) {
    try (InputStream content = new BufferedInputStream(new FileInputStream(path))) {
      String type = URLConnection.guessContentTypeFromStream(content);
      options.outMimeType = type != null && type.startsWith("image/") ? type : null;
      return null;
    } catch (IOException error) {
      return null;
    }
  }
}
