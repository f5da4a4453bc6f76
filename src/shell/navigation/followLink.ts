// Does what a link asks for, be it the one that started the app or one that comes while it runs.
import type { ConfirmDialogs } from '#account/ConfirmDialogs.ts';
import { handleWebLoginConfirm } from '#account/webLogin/handleWebLoginConfirm.ts';
import { toast } from '#core/ports.ts';
import { rootNavigation } from '#shell/services/RootRoutes.ts';
import { findLinkTarget, getDpResultFromPath } from './links.ts';

export function followLink(url: string, dialogStore: ConfirmDialogs): void {
  const { routes, query } = getDpResultFromPath(url);
  const names = routes.map(({ name }) => name);
  if (names.includes('weblogin') && query.sessionId) {
    void handleWebLoginConfirm(query.sessionId, dialogStore);
    return;
  }
  if (names.includes('dp') && names[names.indexOf('dp') + 1] === 'joinOpenList') {
    toast.info({ text1: '加入共享清单的功能正在开发中' });
    return;
  }
  const target = findLinkTarget(url);
  if (target) rootNavigation.dispatch({ type: 'NAVIGATE', target });
}
