// Two private folders. Paths are absolute, with "/" between their parts; databases live at paths too.

export interface DownloadResult {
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
  /** A folder goes with all that is under it, closed databases included. */
  remove(path: string): Promise<void>;
  download(url: string, toPath: string): Promise<DownloadResult>;
  /** An address that an image element can show, valid while this window lives. */
  toUrl(path: string): Promise<string>;
}
