// The change log of the app. A release adds its entry at the top; the texts are for users.

export interface Release {
  version: string;
  /** 2 and more: every user is told of it once they have it. */
  importance: number;
  title?: string;
  /** A line for each change. */
  description?: string;
  /** "2027-01-01" */
  publishedAt?: string;
}

export interface ReleaseHistory {
  /** Newest first. */
  releases: readonly Release[];
  /** Older apps can't be used any more: they are told to update, and nothing else. */
  oldestServed: string;
}

export const releaseHistory: ReleaseHistory = {
  oldestServed: '1.0.0',
  releases: [
    {
      version: '1.0.0',
      importance: 1,
      title: '第一个版本',
      description: '日程、周视图、月视图与四象限\n清单可以和朋友共享\n没有网络时也能照常使用',
      publishedAt: '2027-01-01',
    },
  ],
};
