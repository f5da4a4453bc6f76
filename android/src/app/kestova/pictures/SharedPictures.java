package app.kestova.pictures;

import android.app.PendingIntent;
import android.content.BroadcastReceiver;
import android.content.ClipData;
import android.content.ContentProvider;
import android.content.ContentValues;
import android.content.Context;
import android.content.Intent;
import android.database.Cursor;
import android.database.MatrixCursor;
import android.net.Uri;
import android.os.ParcelFileDescriptor;
import android.provider.OpenableColumns;
import app.kestova.files.OwnFiles;
import java.io.File;
import java.io.FileNotFoundException;

/** Lends a picture to the app that the user chose: each address is good for the one that it was given to. */
public final class SharedPictures extends ContentProvider {
  private static final String TYPE = "image/png";

  /** Hears from the system's sheet when the user has chosen an app. */
  public static final class Choice extends BroadcastReceiver {
    static volatile boolean isMade;

    @Override
    public void onReceive(Context context, Intent intent) {
      isMade = true;
    }
  }

  /** The system's sheet for a picture of the app's own files. */
  static Intent sheetFor(Context context, String path, String title) {
    // Apps remember pictures by their address, and the next one can lie at the same path.
    Uri address = Uri.parse("content://app.kestova.pictures/" + Uri.encode(path, "/") + "?" + System.currentTimeMillis());
    Intent picture = new Intent(Intent.ACTION_SEND)
        .setType(TYPE)
        .putExtra(Intent.EXTRA_STREAM, address)
        .putExtra(Intent.EXTRA_SUBJECT, title)
        .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
    picture.setClipData(ClipData.newRawUri(title, address)); // what the permission holds for
    Choice.isMade = false;
    int immutable = 0x04000000; // since Android 6
    PendingIntent choice = PendingIntent.getBroadcast(context, 0, new Intent(context, Choice.class), immutable);
    return Intent.createChooser(picture, title, choice.getIntentSender());
  }

  private File find(Uri address) {
    return new OwnFiles(getContext().getFilesDir()).find(address.getPath().substring(1));
  }

  @Override
  public ParcelFileDescriptor openFile(Uri address, String mode) throws FileNotFoundException {
    return ParcelFileDescriptor.open(find(address), ParcelFileDescriptor.MODE_READ_ONLY);
  }

  @Override
  public String getType(Uri address) {
    return TYPE;
  }

  /** Apps ask for name and size before they take a file. */
  @Override
  public Cursor query(Uri address, String[] wanted, String selection, String[] values, String order) {
    String[] columns = wanted == null ? new String[] {OpenableColumns.DISPLAY_NAME, OpenableColumns.SIZE} : wanted;
    Object[] row = new Object[columns.length];
    for (int i = 0; i < row.length; i++) {
      if (columns[i].equals(OpenableColumns.DISPLAY_NAME)) row[i] = "Kestova.png";
      if (columns[i].equals(OpenableColumns.SIZE)) row[i] = find(address).length();
    }
    MatrixCursor answer = new MatrixCursor(columns, 1);
    answer.addRow(row);
    return answer;
  }

  @Override
  public boolean onCreate() {
    return true;
  }

  @Override
  public Uri insert(Uri address, ContentValues values) {
    return null;
  }

  @Override
  public int update(Uri address, ContentValues values, String selection, String[] arguments) {
    return 0;
  }

  @Override
  public int delete(Uri address, String selection, String[] arguments) {
    return 0;
  }
}
