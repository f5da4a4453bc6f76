// The pages that the app's settings and its first start link to: what a server run by its users can honestly promise.

export interface Section {
  /**
   * Put into the page as HTML, as the paragraphs are.
   */
  heading: string;
  /**
   * Each entry becomes a `<p>` of its own, in this order.
   */
  paragraphs: readonly string[];
}

interface HelpPage {
  /**
   * Shown twice: as the title of the document and as the heading of the page.
   */
  title: string;
  sections: readonly Section[];
}

/**
 * These sentences describe what the app and server do, such as the visitor's account made at the
 * first start and the shared lists that outlive their creator's account. A change to that
 * behaviour needs a change here.
 */
const userAgreement: HelpPage = {
  title: '服务协议',
  sections: [
    {
      heading: '这是什么',
      paragraphs: [
        'Kestova 是一款个人计划应用。您正在使用的服务由架设这台服务器的人（下称“运营者”）自行运行，不是由某家公司统一提供的。',
        '使用本应用即表示您同意以下内容。如不同意，请不要继续使用。',
      ],
    },
    {
      heading: '您的账号和内容',
      paragraphs: [
        '首次打开应用时会自动创建一个游客账号。绑定手机号、邮箱或微信后，您可以在其他设备上登录。请妥善保管设备和验证码。',
        '您写下的内容属于您自己。请不要存放或分享违法、侵犯他人权益的内容。',
        '加入共享清单后，清单内的任务可以被所有成员查看、修改和删除。清单的创建者可以移出成员或删除整个清单。',
      ],
    },
    {
      heading: '服务的限度',
      paragraphs: [
        '应用离线也能使用，数据会保存在您的设备上，并在联网后同步到服务器。运营者可能随时停机、升级或停止服务。',
        '本服务按现状提供，不保证永不中断或永不丢失数据。重要的事情请另行保留一份，不要只依赖应用的提醒。',
        '为保证所有人正常使用，清单、成员和图片的数量有上限。',
      ],
    },
    {
      heading: '结束使用',
      paragraphs: [
        '您可以随时在“账户信息”中注销账号。注销后，账号下的数据会从服务器删除，无法恢复；共享清单会留给其他成员。',
      ],
    },
  ],
};

/**
 * Says what is stored, who can see it and what remains after an account is deleted. New data that
 * the server keeps, or a new service that it sends content to, has to be added to these lists.
 */
const privacy: HelpPage = {
  title: '隐私政策',
  sections: [
    {
      heading: '谁在保管您的数据',
      paragraphs: [
        '您的数据保存在您的设备上，以及您正在访问的这台服务器上。服务器由架设它的人（下称“运营者”）管理。关于数据的任何问题，请直接联系运营者。',
      ],
    },
    {
      heading: '保存了什么',
      paragraphs: [
        '您写下的任务、清单、周记、日记、纪念日、主题和设置，以及您上传的图片。',
        '昵称、头像，以及您绑定的手机号、邮箱或微信标识，用于登录。',
        '设备的型号、系统版本和应用版本；应用出错时的错误报告；每次请求的时间和结果。请求日志不包含您写下的内容。',
      ],
    },
    {
      heading: '谁能看到',
      paragraphs: [
        '同一共享清单的成员可以看到清单内的内容，以及您的昵称和头像。',
        '图片有难以猜到的地址，但知道该地址的人都可以打开图片。',
        '服务器上的数据没有单独加密，运营者在技术上能够查看，日记也不例外。日记密码只用于锁定应用内的页面。请只使用您信任的人架设的服务器。',
        '只有在您要求生成 AI 回顾时，那一周的任务、日记与周记才会发送给运营者接入的 AI 服务，仅用于写这份回顾。',
        '应用不含广告和第三方统计，也不会把数据出售给任何人。',
      ],
    },
    {
      heading: '删除数据',
      paragraphs: [
        '在“账户信息”中注销账号后，服务器会删除您的记录、图片和登录信息。您创建的共享清单会留给其他成员；您在共享清单中创建的任务和添加的照片会保留，但不再显示您的昵称和头像。',
        '运营者自行制作的备份可能会再保留一段时间。设备上的数据会随应用或浏览器数据一起清除。',
      ],
    },
  ],
};

/**
 * The keys are the names that `answerHelpPage` looks up, so a new page needs only an entry here.
 * Renaming a key turns existing links to it into a 404.
 */
export const helpPages: Readonly<Record<string, HelpPage>> = { 'user-agreement': userAgreement, privacy };
