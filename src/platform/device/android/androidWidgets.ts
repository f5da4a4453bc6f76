// The widgets of the Android package. The phone draws them itself, from what it gets here.
import type { Widgets } from '#platform/device/device.ts';

export interface WidgetsBridge {
  /** JSON: a `WidgetContent`. */
  show(content: string): void;
  canPin(): boolean;
  pinToday(): boolean;
  pinWeek(): boolean;
}

export const androidWidgets = (bridge: WidgetsBridge): Widgets => ({
  show: (content) => bridge.show(JSON.stringify(content)),
  isSupported: async () => bridge.canPin(),
  pinTodayWidget: async () => bridge.pinToday(),
  pinWeekWidget: async () => bridge.pinWeek(),
});
