// Every call that the server answers.
import type { Endpoint } from './endpoint.ts';
import { sendEmailCode, sendSmsCode, verifyEmailCode, verifySmsCode } from './endpoints/codes.ts';
import { configApp } from './endpoints/configApp.ts';
import { impersonate, testAccount } from './endpoints/developerAccess.ts';
import { emptyStorage } from './endpoints/emptyStorage.ts';
import { listFeedbackReplies, replyToFeedback } from './endpoints/feedback.ts';
import { getStsToken } from './endpoints/getStsToken.ts';
import { describeInvite, getListLink, joinList } from './endpoints/inviteToList.ts';
import { acceptMember, quitList, rejectMember, removeMember } from './endpoints/listMembers.ts';
import { checkList, createList, deleteList } from './endpoints/lists.ts';
import {
  bindEmail,
  bindPhone,
  bindWeChat,
  deleteAccount,
  mayBindEmail,
  mayBindPhone,
} from './endpoints/ownAccount.ts';
import { registerVisitor } from './endpoints/registerVisitor.ts';
import { crashFallback, reportMigrationError, reportSyncError } from './endpoints/reports.ts';
import { generateReview, readReview, restoreReview } from './endpoints/reviews.ts';
import { returnLists } from './endpoints/returnLists.ts';
import { findLost, returnReviews } from './endpoints/returnLost.ts';
import { loginV2, loginWithToken, signOut } from './endpoints/signIn.ts';
import { status } from './endpoints/status.ts';
import { downloadIntegrated, downloadRecords } from './endpoints/syncDownload.ts';
import { uploadIntegrated, uploadRecords } from './endpoints/syncUpload.ts';
import {
  applyTheme,
  applyThemeSet,
  describeTheme,
  findAppliedThemes,
  listThemes,
  listThemeSets,
} from './endpoints/themeMarket.ts';
import { checkVersion, getChangeLog } from './endpoints/versions.ts';
import { claimWebSignIn, confirmWebSignIn, describeWebSignIn, openWebSignIn } from './endpoints/webSignIn.ts';

/**
 * The groups are private to this module and carry no settings of their own: what a call demands
 * stands in the endpoint itself. Neighbours here can therefore differ a lot. impersonate has
 * access 'none' and goes by a code, while testAccount needs an account already and may then start
 * a session for another one.
 */
const accountCalls: readonly Endpoint[] = [
  registerVisitor,
  loginWithToken,
  loginV2,
  signOut,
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
  returnLists,
  findLost,
  returnReviews,
  reportSyncError,
  reportMigrationError,
];

/**
 * Several of these hand a person on to the next. getListLink gives out an invite id,
 * describeInvite shows what it leads to, and joinList turns it into the status APPLICANT.
 * acceptMember and rejectMember work only on that status, and removeMember and quitList only on
 * JOINED.
 */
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

const themeCalls: readonly Endpoint[] = [
  listThemes,
  describeTheme,
  applyTheme,
  findAppliedThemes,
  listThemeSets,
  applyThemeSet,
];

/**
 * This is the module's only export, so a call that is imported above but put neither here nor into
 * a group is missing from what other modules get. Calls that belong to no group stand here
 * directly. The groups are spread in once, when the module loads.
 */
export const endpoints: readonly Endpoint[] = [
  status,
  configApp,
  crashFallback,
  emptyStorage,
  checkVersion,
  getChangeLog,
  listFeedbackReplies,
  replyToFeedback,
  ...accountCalls,
  ...syncCalls,
  ...listCalls,
  ...themeCalls,
  generateReview,
  readReview,
  restoreReview,
];
