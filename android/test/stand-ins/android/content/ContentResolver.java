package android.content;

import android.net.Uri;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.OutputStream;
import java.util.HashMap;
import java.util.Map;

/** The user's photos: files in a folder "photos", which is full as soon as a test says so. */
public class ContentResolver {
  public static boolean isFull;
  private static final Map<String, File> entries = new HashMap<>();

  public Uri insert(Uri table, ContentValues facts) {
    Object folder = facts.values.get("relative_path");
    File file = folder == null
        ? new File((String) facts.values.get("_data"))
        : new File(android.os.Environment.getExternalStorageDirectory(), folder + "/" + facts.values.get("_display_name"));
    Uri entry = Uri.parse("content://photos/" + entries.size());
    entries.put(entry.toString(), file);
    return entry;
  }

  public OutputStream openOutputStream(Uri entry) throws IOException {
    File file = entries.get(entry.toString());
    file.getParentFile().mkdirs();
    return new FileOutputStream(isFull ? new File("/dev/full") : file);
  }

  public int update(Uri entry, ContentValues facts, String selection, String[] arguments) { return 1; }
  public int delete(Uri entry, String selection, String[] arguments) { entries.get(entry.toString()).delete(); return 1; }
}
