// The server's endpoints, below the client's version segment.

export const API_PATHS = {
  // Below "public/".
  POST_LIST_INVITE: 'invite/list/info',
  VERSION_CHECK: 'version/check',
  VERSION_LOG: 'version/log',

  // Account.
  POST_REGISTER_VISITOR: 'auth/user/registerVisitor',
  POST_AUTH_LOGIN_WITH_TOKEN: 'auth/user/loginWithToken',
  POST_LOGIN_V2: 'auth/user/loginV2',
  POST_SIGN_OUT: 'auth/user/signOut',
  POST_TEST_ACCOUNT: 'auth/user/testAccount',
  POST_IMPERSONATE: 'auth/user/impersonate',
  POST_AUTH_USER_DELETE_PHONE: 'auth/user/deleteFromPhone',
  POST_AUTH_VERIFY_PHONE: 'auth/verifyPhone',
  POST_AUTH_VERIFY_PHONE_BIND: 'auth/verifyPhone/bind',
  POST_AUTH_VERIFY_WECHAT_BIND: 'auth/verifyWechat/bind',
  POST_AUTH_VERIFY_EMAIL: 'auth/verifyEmail',
  POST_AUTH_VERIFY_EMAIL_BIND: 'auth/verifyEmail/bind',
  POST_SEND_SMS_CODE: 'auth/smsCode/sendCodeV1',
  POST_VERIFY_SMS_CODE: 'auth/smsCode/verifyCodeV1',
  POST_EMAIL_SEND_CODE: 'auth/emailCode/sendCode',
  POST_EMAIL_VERIFY_CODE: 'auth/emailCode/verifyCode',
  POST_AUTH_GET_STS_TOKEN: 'auth/getStsToken',

  // Shared lists.
  POST_ACTIVITY_CHECK: 'activity/openList/check',
  POST_ACTIVITY_LINK: 'activity/openList/getLink',
  POST_ACTIVITY_JOIN: 'activity/openList/join',
  POST_ACTIVITY_ACCEPT: 'activity/openList/accept',
  POST_ACTIVITY_REJECT: 'activity/openList/reject',
  POST_ACTIVITY_DELETE: 'activity/openList/delete',
  POST_ACTIVITY_CREATE: 'activity/openList/create',
  POST_ACTIVITY_REMOVE_USER: 'activity/openList/removeUser',
  POST_ACTIVITY_QUIT: 'activity/openList/quit',

  // Weekly review.
  POST_REVIEW_GENERATE: 'review/generate',
  POST_REVIEW_READ: 'review/read',
  POST_REVIEW_RESTORE: 'review/restore',

  // Theme market.
  POST_THEME_MARKET_DETAIL: 'themeMarket/detail',
  POST_THEME_MARKET_APPLY: 'themeMarket/apply',
  POST_THEME_MARKET_APPLIED: 'themeMarket/applied',
  POST_THEME_MARKET_SETS: 'themeMarket/sets',
  POST_THEME_MARKET_APPLY_SET: 'themeMarket/applySet',

  // Feedback, device and reports.
  POST_SUGGESTION_REPLY: 'suggestion/reply',
  POST_SUGGESTION_REPLY_LIST: 'suggestion/reply/list',
  POST_CONFIG_APP: 'config/app',
  POST_EMPTY_STORAGE: 'device/emptyStorage',
  SYNC_REPORT_ERROR: 'sync/report/error',
  MIGRATION_REPORT_ERROR: 'sync/report/migrationError',
  POST_CRASH_FALLBACK: 'crash/fallback',
} as const;
