// Names a browser and its system, so that the user recognises their own.

/** Edge names Chrome too, and everybody names Safari: the first that matches tells the truth. */
const BROWSERS = [/Edg\/[\d.]+/, /Chrome\/[\d.]+/, /Firefox\/[\d.]+/, /Version\/[\d.]+.*Safari/];
const SYSTEMS = [/Windows NT [\d.]+/, /Mac OS X [\d._]+/, /Android [\d.]+/, /iPhone OS [\d_]+/, /Linux/];
const LONGEST_UNKNOWN = 48;
const LONGEST = 72;

export function describeBrowser(userAgent: string): string {
  const text = userAgent.trim();
  if (text === '') return '未知设备';
  const browser = firstMatch(text, BROWSERS) ?? text.slice(0, LONGEST_UNKNOWN);
  const system = firstMatch(text, SYSTEMS)?.replaceAll('_', '.');
  const device = system ? `${browser} · ${system}` : browser;
  return device.length > LONGEST ? `${device.slice(0, LONGEST)}…` : device;
}

function firstMatch(text: string, patterns: readonly RegExp[]): string | undefined {
  for (const pattern of patterns) {
    const match = pattern.exec(text);
    if (match) return match[0];
  }
  return undefined;
}
