// What the scanner page knows: whether it may use the camera, and what the camera has read.
import { makeAutoObservable } from 'mobx';
import type { ConfirmDialogs } from '#account/ConfirmDialogs.ts';
import { toast } from '#core/ports.ts';
import { H5_WEB_APP, LINK_PREFIX } from '#core/settings.ts';
import { decodeOrKeep } from '#core/texts.ts';
import { device } from '#platform/device/device.ts';
import { handleWebLoginConfirm } from './handleWebLoginConfirm.ts';

const LINK = new RegExp(String.raw`${LINK_PREFIX}weblogin\?sessionId=([^&\s]+)`, 'i');
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Milliseconds until the page has come in. */
const DIALOG_DELAY = 600;

interface ScannerSurroundings {
  /** Resolves to whether the user allows the camera. */
  askForCamera: () => Promise<boolean>;
  dialogStore: ConfirmDialogs;
  leavePage: () => void;
}

export class QrScannerStore {
  permission: 'checking' | 'granted' | 'denied' = 'checking';
  private readonly surroundings: ScannerSurroundings;
  private hasHandedOver = false;
  private isLeft = false;

  constructor(surroundings: ScannerSurroundings) {
    this.surroundings = surroundings;
    makeAutoObservable<this, 'surroundings' | 'hasHandedOver' | 'isLeft'>(
      this,
      { surroundings: false, hasHandedOver: false, isLeft: false },
      { autoBind: true },
    );
  }

  /** When the page opens, and for "ask again". */
  async requestPermission(): Promise<void> {
    this.isLeft = false;
    this.setPermission('checking');
    const isAllowed = await this.surroundings.askForCamera();
    this.setPermission(isAllowed ? 'granted' : 'denied');
    if (!isAllowed && (await device.systemSettings?.isCameraBlocked())) {
      setTimeout(() => this.offerSettings(), DIALOG_DELAY);
    }
  }

  /** Whoever has left the page is offered nothing for it. */
  close(): void {
    this.isLeft = true;
  }

  private offerSettings(): void {
    if (this.isLeft) return;
    this.surroundings.dialogStore.show({
      title: '权限申请',
      detail: '相机权限被禁止，需要前往应用设置页面手动开启后才能扫码',
      cancelText: '取消',
      cancelProps: { color: '#999' },
      onPressCancel: () => {},
      sureText: '设置',
      sureProps: { color: '#007ff9' },
      onPressSure: () => void device.systemSettings?.openApp(),
    });
  }

  /** The camera goes on reading while the page leaves; only the first code counts. */
  onRead(text: string): void {
    const sessionId = this.hasHandedOver ? null : parseWebLoginSessionId(text);
    if (sessionId === null) return;
    this.hasHandedOver = true;
    void handleWebLoginConfirm(sessionId, this.surroundings.dialogStore);
    this.surroundings.leavePage();
  }

  async copyAddress(): Promise<void> {
    if (await device.clipboard.write(H5_WEB_APP)) {
      toast.success({ text1: '已复制网页版地址', text2: H5_WEB_APP });
    } else {
      toast.error({ text1: '复制失败' });
    }
  }

  private setPermission(permission: QrScannerStore['permission']): void {
    this.permission = permission;
  }
}

/** The id of a web sign-in, from its link or alone; null for any other text. */
export function parseWebLoginSessionId(text: string): string | null {
  const trimmed = text.trim();
  const id = LINK.exec(trimmed)?.[1];
  if (id !== undefined) return decodeOrKeep(id);
  return UUID.test(trimmed) ? trimmed : null;
}
