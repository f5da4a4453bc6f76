// Puts a file to an address and tells how far it is, which only this older way of asking can do in a browser.

interface FileRequest {
  address: string;
  headers: Readonly<Record<string, string>>;
  content: Blob;
  onProgress: (sentBytes: number) => void;
}

/** Rejects when no answer came. */
export type SendFile = (request: FileRequest) => Promise<{ status: number; text: string }>;

export const sendFile: SendFile = ({ address, headers, content, onProgress }) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('PUT', address);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.upload.addEventListener('progress', ({ loaded }) => onProgress(loaded));
    request.addEventListener('load', () => resolve({ status: request.status, text: request.responseText }));
    request.addEventListener('error', () => reject(new Error('The object storage does not answer.')));
    request.send(content);
  });
