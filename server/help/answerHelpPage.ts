// Draws a help page.
import { PACKAGED_APP } from '../packageFiles.ts';
import { helpPages, type Section } from './helpPages.ts';

/** In the app's colours; nothing but the text is loaded. The app says in the address whether its theme is dark. */
const STYLE = `
  :root { color-scheme: light dark; }
  :root:has(#light:target) { color-scheme: light; }
  :root:has(#dark:target) { color-scheme: dark; }
  body {
    margin: 0; background: light-dark(#fef4f6, #15090d); color: light-dark(#333, #ccc);
    font: 15px/1.7 system-ui, sans-serif;
  }
  main { max-width: 680px; margin: 0 auto; padding: 24px 16px 48px; }
  h1 { font-size: 20px; text-align: center; }
  section { margin-top: 16px; padding: 16px; border-radius: 8px; background: light-dark(#fff, #2c2c2e); }
  h2 { margin: 0; color: #fa4778; font-size: 16px; }
  p { margin: 8px 0 0; }
  footer { margin-top: 24px; color: light-dark(#666, #999); font-size: 13px; text-align: center; }
`;

/**
 * The texts go in as HTML, so an `&` or `<` meant as a character has to be written as an entity in
 * helpPages.ts.
 */
const toHtml = ({ heading, paragraphs }: Section) =>
  `<section><h2>${heading}</h2>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</section>`;

export function answerHelpPage(name: string): Response {
  // A plain lookup would also find what every object inherits: "constructor" would give a
  // function, and drawing it would fail for want of `sections`.
  const page = Object.hasOwn(helpPages, name) ? helpPages[name] : undefined;
  if (!page) return new Response('Not found', { status: 404 });
  // The ids of `body` and `main` are there for STYLE alone: `#dark` or `#light` in the address
  // makes one of them the target and fixes the colours. Without either, the device's preference
  // decides.
  const html = `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${page.title} - Kestova</title>
<style>${STYLE}</style>
</head>
<body id="dark"><main id="light"><h1>${page.title}</h1>${page.sections.map(toHtml).join('')}<footer>Kestova</footer></main></body>
</html>`;
  // The policy allows inline styles and nothing else, so a script, image or font added to the page
  // would not load until it is named here.
  return new Response(html, {
    headers: {
      'Content-Type': 'text/html; charset=utf-8',
      'Content-Security-Policy': `default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'self' ${PACKAGED_APP}`,
      'X-Content-Type-Options': 'nosniff',
    },
  });
}
