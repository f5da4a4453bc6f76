// Every call that the server answers.
import type { Endpoint } from './endpoint.ts';
import { bindEmail, bindPhone } from './endpoints/bindContact.ts';
import { bindWeChat } from './endpoints/bindWeChat.ts';
import { checkList } from './endpoints/checkList.ts';
import { configApp } from './endpoints/configApp.ts';
import { crashFallback } from './endpoints/crashFallback.ts';
import { createList } from './endpoints/createList.ts';
import { deleteAccount } from './endpoints/deleteAccount.ts';
import { deleteList } from './endpoints/deleteList.ts';
import { getStsToken } from './endpoints/getStsToken.ts';
import { impersonate } from './endpoints/impersonate.ts';
import { describeInvite, getListLink, joinList } from './endpoints/inviteToList.ts';
import { acceptMember, quitList, rejectMember, removeMember } from './endpoints/listMembers.ts';
import { loginV2 } from './endpoints/loginV2.ts';
import { loginWithToken } from './endpoints/loginWithToken.ts';
import { mayBindEmail, mayBindPhone } from './endpoints/mayBind.ts';
import { registerVisitor } from './endpoints/registerVisitor.ts';
import { sendEmailCode, sendSmsCode } from './endpoints/sendCode.ts';
import { status } from './endpoints/status.ts';
import { downloadIntegrated, downloadRecords } from './endpoints/syncDownload.ts';
import { reportMigrationError, reportSyncError } from './endpoints/syncReport.ts';
import { uploadIntegrated, uploadRecords } from './endpoints/syncUpload.ts';
import { testAccount } from './endpoints/testAccount.ts';
import { verifyEmailCode, verifySmsCode } from './endpoints/verifyCode.ts';
import { claimWebSignIn, confirmWebSignIn, describeWebSignIn, openWebSignIn } from './endpoints/webSignIn.ts';

const accountCalls: readonly Endpoint[] = [
  registerVisitor,
  loginWithToken,
  loginV2,
  sendSmsCode,
  verifySmsCode,
  sendEmailCode,
  verifyEmailCode,
  mayBindPhone,
  bindPhone,
  mayBindEmail,
  bindEmail,
  bindWeChat,
  deleteAccount,
  openWebSignIn,
  describeWebSignIn,
  confirmWebSignIn,
  claimWebSignIn,
  testAccount,
  impersonate,
  getStsToken,
];

const syncCalls: readonly Endpoint[] = [
  uploadRecords,
  uploadIntegrated,
  downloadRecords,
  downloadIntegrated,
  reportSyncError,
  reportMigrationError,
];

const listCalls: readonly Endpoint[] = [
  createList,
  checkList,
  deleteList,
  getListLink,
  describeInvite,
  joinList,
  acceptMember,
  rejectMember,
  removeMember,
  quitList,
];

export const endpoints: readonly Endpoint[] = [
  status,
  configApp,
  crashFallback,
  ...accountCalls,
  ...syncCalls,
  ...listCalls,
];
