package android.content;

public class ClipData {
  private final CharSequence text;
  private ClipData(CharSequence text) { this.text = text; }
  public static ClipData newPlainText(CharSequence label, CharSequence text) { return new ClipData(text); }
  public static ClipData newRawUri(CharSequence label, android.net.Uri address) { return new ClipData(label); }
  public int getItemCount() { return 1; }
  public Item getItemAt(int place) { return new Item(); }
  public class Item {
    public CharSequence coerceToText(Context context) { return text; }
    public android.net.Uri getUri() { return null; }
  }
}
