// The app's private files. Paths are absolute, with "/" between their parts, and clean: no empty part, no "..", no "/" at
// the end. Databases live at paths too: a folder that holds one exists. Writing makes the folders above a file.

interface DownloadResult {
  /** HTTP status; only 2xx leaves a file. */
  statusCode: number;
}

export interface Files {
  readonly documentsFolder: string;
  readonly cachesFolder: string;
  exists(path: string): Promise<boolean>;
  makeFolder(path: string): Promise<void>;
  /** Names of the files and folders directly in the folder. */
  list(folder: string): Promise<string[]>;
  readText(path: string): Promise<string>;
  readBase64(path: string): Promise<string>;
  writeText(path: string, text: string): Promise<void>;
  writeBase64(path: string, base64: string): Promise<void>;
  appendText(path: string, text: string): Promise<void>;
  /** A folder goes with all that is under it, databases included; rejects while one of them is open. Nothing there: fine. */
  remove(path: string): Promise<void>;
  download(url: string, toPath: string): Promise<DownloadResult>;
  /** An address that an image element can show, valid while this window lives and the file stays as it is. */
  toUrl(path: string): Promise<string>;
}
