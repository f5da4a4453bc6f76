// Draws a help page.
import { helpPages, type Section } from './helpPages.ts';

/** In the app's colours; nothing but the text is loaded. */
const STYLE = `
  :root { color-scheme: light dark; --main: #fa4778; --bg: #fef4f6; --card: #fff; --title: #333; --sub-title: #666; }
  @media (prefers-color-scheme: dark) {
    :root { --bg: #15090d; --card: #2c2c2e; --title: #ccc; --sub-title: #999; }
  }
  body { margin: 0; background: var(--bg); color: var(--title); font: 15px/1.7 system-ui, sans-serif; }
  main { max-width: 680px; margin: 0 auto; padding: 24px 16px 48px; }
  h1 { font-size: 20px; text-align: center; }
  section { margin-top: 16px; padding: 16px; border-radius: 8px; background: var(--card); }
  h2 { margin: 0; color: var(--main); font-size: 16px; }
  p { margin: 8px 0 0; }
  footer { margin-top: 24px; color: var(--sub-title); font-size: 13px; text-align: center; }
`;

const toHtml = ({ heading, paragraphs }: Section) =>
  `<section><h2>${heading}</h2>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</section>`;

export function answerHelpPage(name: string): Response {
  const page = Object.hasOwn(helpPages, name) ? helpPages[name] : undefined;
  if (!page) return new Response('Not found', { status: 404 });
  const html = `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${page.title} - Kestova</title>
<style>${STYLE}</style>
</head>
<body><main><h1>${page.title}</h1>${page.sections.map(toHtml).join('')}<footer>Kestova</footer></main></body>
</html>`;
  return new Response(html, {
    headers: {
      'Content-Type': 'text/html; charset=utf-8',
      'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'self'",
      'X-Content-Type-Options': 'nosniff',
    },
  });
}
