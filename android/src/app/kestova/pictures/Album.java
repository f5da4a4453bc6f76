package app.kestova.pictures;

import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Context;
import android.graphics.BitmapFactory;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore;
import java.io.File;
import java.io.FileInputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;

/** Albums among the user's photos. */
public final class Album {
  private Album() {}

  /** Since Android 10 each app has a place for its pictures; before, they need the permission to write anywhere. */
  static boolean isFree() {
    return Build.VERSION.SDK_INT >= 29;
  }

  /** Makes the album if there is none of that name. */
  public static void add(Context context, File picture, String album) throws IOException {
    String type = typeOf(picture);
    String folder = Environment.DIRECTORY_PICTURES + "/" + album;
    String name = album + "_" + System.currentTimeMillis() + "." + type.substring("image/".length());
    ContentValues facts = new ContentValues();
    facts.put("_display_name", name);
    facts.put("mime_type", type);
    if (isFree()) {
      facts.put("relative_path", folder);
      facts.put("is_pending", 1); // nobody sees half a picture
    } else {
      File place = new File(Environment.getExternalStorageDirectory(), folder);
      if (!place.mkdirs() && !place.isDirectory()) throw new IOException("The album can't be made");
      facts.put("_data", new File(place, name).getPath());
    }
    ContentResolver photos = context.getContentResolver();
    Uri entry = photos.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, facts);
    if (entry == null) throw new IOException("The album takes no picture");
    try {
      copy(picture, photos.openOutputStream(entry));
    } catch (IOException error) {
      photos.delete(entry, null, null);
      throw error;
    }
    if (!isFree()) return;
    ContentValues finished = new ContentValues();
    finished.put("is_pending", 0);
    photos.update(entry, finished, null, null);
  }

  /** By its content: the name may come from an address. */
  private static String typeOf(File picture) throws IOException {
    BitmapFactory.Options found = new BitmapFactory.Options();
    found.inJustDecodeBounds = true;
    BitmapFactory.decodeFile(picture.getPath(), found);
    if (found.outMimeType == null) throw new IOException("This is no picture");
    return found.outMimeType;
  }

  private static void copy(File from, OutputStream to) throws IOException {
    try (InputStream input = new FileInputStream(from); OutputStream output = to) {
      byte[] piece = new byte[1 << 16];
      for (int length = input.read(piece); length >= 0; length = input.read(piece)) output.write(piece, 0, length);
    }
  }
}
