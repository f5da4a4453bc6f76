package android.content;

import android.net.Uri;
import java.util.ArrayList;
import java.util.List;

public class ClipData {
  private final List<Item> items = new ArrayList<>();
  public static ClipData newPlainText(CharSequence label, CharSequence text) { return of(new Item(text, null)); }
  public static ClipData newRawUri(CharSequence label, Uri address) { return of(new Item(address)); }
  private static ClipData of(Item item) { ClipData made = new ClipData(); made.addItem(item); return made; }
  public void addItem(Item item) { items.add(item); }
  public int getItemCount() { return items.size(); }
  public Item getItemAt(int place) { return items.get(place); }

  public static class Item {
    private final CharSequence text;
    private final Uri address;
    public Item(Uri address) { this("", address); }
    private Item(CharSequence text, Uri address) { this.text = text; this.address = address; }
    public CharSequence coerceToText(Context context) { return text; }
    public Uri getUri() { return address; }
  }
}
