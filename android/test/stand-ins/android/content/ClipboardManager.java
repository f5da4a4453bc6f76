package android.content;

public class ClipboardManager {
  private ClipData content;
  public ClipData getPrimaryClip() { return content; }
  public void setPrimaryClip(ClipData content) { this.content = content; }
}
