// What went wrong while synchronising, day by day. The user can send a day's log to the maker.
import { format } from 'date-fns';
import { useEffect, useState } from 'react';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { SyncErrorLogUtils } from '#sync/errorLog/ErrorLog.ts';
import type { LogEntry } from '#sync/errorLog/LogEntry.ts';
import type { LogFile } from '#sync/errorLog/LogFolder.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { Loading, LoadingView } from '#ui/overlays/Loading.tsx';
import css from './SyncErrorLogsPage.module.css';

/**
 * Lists the logs of failed synchronisation, a section for each file, and lets the user upload them
 * one at a time. The files are read when the page mounts and again after each upload, so a button
 * takes its state from the file's own isUploaded and not from a flag kept here. tryUpload turns
 * the outcome of an upload into the words for the dialog.
 */
export const SyncErrorLogsPage = screenObserver(BaseStore, useLogs, {
  navProps: { title: '同步异常日志' },
  showSafeBottom: true,
});

function useLogs() {
  const { dialogStore } = useStores();
  // Null until the first read is done, which tells loading apart from an empty list.
  const [files, setFiles] = useState<readonly LogFile[] | null>(null);
  useEffect(() => {
    void SyncErrorLogUtils.getAllLogFilesWithContent().then(setFiles);
  }, []);

  // tryUpload catches what the upload throws, so the loading is hidden and the dialog shown after
  // a failure too. The new read follows in either case.
  const upload = async (file: LogFile) => {
    Loading.show();
    const { title, detail } = await tryUpload(file);
    Loading.hide();
    dialogStore.show({ title, detail, sureText: '确定', onPressSure: () => {} });
    setFiles(await SyncErrorLogUtils.getAllLogFilesWithContent());
  };
  // The early returns come after the hooks, which have to run on every render.
  if (!files) return <LoadingView />;
  if (files.length === 0) return <EmptyView height="100%" tips="暂无同步错误日志" />;
  return (
    <div className={`scroller ${css.page}`}>
      {files.map((file) => (
        <section key={file.fileName}>
          <header className={css.header}>
            <h2>{file.date}</h2>
            <span className={css.count}>{file.logs.length}条日志</span>
            <button
              type="button"
              className={`small ${css.upload}`}
              disabled={file.isUploaded}
              onClick={() => void upload(file)}
            >
              {file.isUploaded ? '已上传' : '上传'}
            </button>
          </header>
          {file.logs.map((entry) => (
            <LogRow key={entry.id} {...entry} />
          ))}
        </section>
      ))}
      <p className={css.footer}>只保留近 30 天的数据</p>
    </div>
  );
}

/**
 * The time is given in the device's zone and without a date, which the header of the section
 * shows.
 */
const LogRow = ({ modelName, operation, timestamp, errorMessage }: LogEntry) => (
  <article className={css.entry}>
    <h3>
      {modelName} - {operation}
    </h3>
    <time>{format(timestamp, 'HH:mm:ss')}</time>
    <p>{errorMessage}</p>
  </article>
);

/** What to tell the user. */
async function tryUpload({ filePath, fileName }: LogFile): Promise<{ title: string; detail: string }> {
  // There are three outcomes: an address means success, a missing one a failure, and an error
  // brings its own message. The await has to stay inside the try, or a rejected upload would pass
  // the catch by.
  try {
    const address = await SyncErrorLogUtils.uploadLogFile(filePath, fileName);
    return address
      ? { title: '上传成功', detail: `文件 ${fileName} 已成功上传` }
      : { title: '上传失败', detail: `文件 ${fileName} 上传失败` };
  } catch (error) {
    return { title: '上传错误', detail: (error as Error).message };
  }
}
