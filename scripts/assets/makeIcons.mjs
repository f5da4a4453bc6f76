// Makes the icon font, in two stroke weights, and the table of its glyphs. Run it after a change of the list below.
import { readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import svg2ttf from 'svg2ttf';
import svgpath from 'svgpath';
import { compress } from 'wawoff2';

/** Glyph name to Phosphor icon; an icon with a style of its own keeps it in both weights. */
const glyphs = {
  icon_left: 'caret-left',
  icon_right: 'caret-right',
  icon_down: 'caret-down',
  icon_add: 'plus',
  icon_send: 'paper-plane-right fill',
  icon_more: 'dots-three',
  icon_edit: 'note-pencil',
  icon_delete: 'trash',
  icon_download: 'download-simple',
  icon_share: 'share-network',
  icon_search: 'magnifying-glass',
  icon_filter: 'funnel-simple',
  icon_switch: 'arrows-left-right',
  icon_photo: 'image',
  icon_camera: 'camera',
  icon_list: 'list',
  icon_select: 'check',
  icon_error: 'x',
  icon_tips: 'lightbulb',
  icon_done: 'check-circle',
  icon_loading_2: 'circle-notch',
  state_empty: 'potted-plant light',
  icon_avatar: 'user-circle fill',
  icon_time: 'clock',
  icon_bell: 'bell',
  icon_repeat: 'repeat',
  icon_task_check: 'list-checks',
  icon_tag: 'tag',
  icon_tamsel: 'notebook',
  icon_palette: 'palette',
  icon_feedback: 'chat-circle-dots',
  icon_aboutUs: 'info',
  icon_anniversary: 'cake',
  icon_love: 'heart',
  icon_first_page: 'house-simple',
  icon_more_setting: 'sliders-horizontal',
  icon_clean: 'broom',
  icon_battery: 'battery-charging',
  icon_launch: 'rocket-launch',
  icon_setting: 'gear-six',
  icon_category_list: checklistInFrame,
  icon_reload: 'arrow-clockwise',
  icon_edit_noborder: pencilWithLines,
  icon_layer: 'stack',
  icon_member: 'users',
  icon_msg: 'envelope-simple',
  icon_question: 'question',
  icon_level: 'flag',
};

/** Code points are given in order from U+E900, but for those that are settled. */
const codes = {
  icon_category_list: 0xe930,
  icon_reload: 0xe936,
  icon_edit_noborder: 0xe937,
  icon_layer: 0xe938,
  icon_member: 0xe939,
  icon_msg: 0xe93a,
  icon_question: 0xe93c,
  icon_level: 0xe940,
};

// Phosphor draws on 256 units with strokes of 16, in bold of 24.
const fonts = [
  { file: 'icomoon.woff2', style: 'regular', stroke: 16 },
  { file: 'icomoon-bold.woff2', style: 'bold', stroke: 24 },
];

function phosphor(icon, style) {
  const suffix = style === 'regular' ? '' : `-${style}`;
  const file = import.meta.resolve(`@phosphor-icons/core/assets/${style}/${icon}${suffix}.svg`);
  const svg = readFileSync(fileURLToPath(file), 'utf8');
  return [...svg.matchAll(/ d="([^"]+)"/g)].map(([, path]) => path).join('');
}

/** A box with round corners; a hole runs the other way round, which keeps it unfilled. */
function box(x, y, width, height, r, isHole = false) {
  const [w, h] = [width - 2 * r, height - 2 * r];
  const arc = (toX, toY) => `a${r} ${r} 0 0 ${isHole ? 0 : 1} ${toX} ${toY}`;
  return isHole
    ? `M${x + r} ${y}${arc(-r, r)}v${h}${arc(r, r)}h${w}${arc(r, -r)}v${-h}${arc(-r, -r)}Z`
    : `M${x + r} ${y}h${w}${arc(r, r)}v${h}${arc(-r, r)}h${-w}${arc(-r, -r)}v${-h}${arc(r, -r)}Z`;
}

/** The stroke of a square around (x, y); a radius of half the side makes a ring. */
function frame(x, y, side, r, stroke) {
  const [outer, inner] = [side + stroke, side - stroke];
  return (
    box(x - outer / 2, y - outer / 2, outer, outer, r + stroke / 2) +
    box(x - inner / 2, y - inner / 2, inner, inner, r - stroke / 2, true)
  );
}

/** A level line with round ends. */
const bar = (from, to, y, stroke) =>
  box(from - stroke / 2, y - stroke / 2, to - from + stroke, stroke, stroke / 2);

/** Two rows in a rounded frame: a tick and a ring, each with a bar to its right. */
function checklistInFrame({ style, stroke }) {
  const [, , , tick] = svgpath(phosphor('list-checks', style)).abs().toString().split(/(?=M)/);
  return (
    frame(128, 128, 184, 44, stroke) +
    svgpath(tick).translate(26, 34).toString() +
    bar(140, 176, 100, stroke) +
    frame(90, 160, 14 + stroke, 7 + stroke / 2, stroke) +
    bar(140, 176, 160, stroke)
  );
}

/** The pencil over its line, with a shorter line above at the right. */
function pencilWithLines({ style, stroke }) {
  return phosphor('pencil-simple-line', style) + bar(184, 216, 176, stroke);
}

function outline(source, font) {
  if (typeof source === 'function') return source(font);
  const [icon, ownStyle] = source.split(' ');
  return phosphor(icon, ownStyle ?? font.style);
}

function codeTable() {
  let next = 0xe900;
  return Object.keys(glyphs).map((name) => [name, codes[name] ?? next++]);
}

async function makeFont(font) {
  const drawn = codeTable().map(([name, code]) => {
    // Fonts count upwards from the baseline, and an em has 1024 units.
    const path = svgpath(outline(glyphs[name], font)).abs().scale(4, -4).translate(0, 1024).round(0);
    return `<glyph glyph-name="${name}" unicode="&#${code};" d="${path.toString()}"/>`;
  });
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="icomoon" horiz-adv-x="1024">
    <font-face font-family="icomoon" units-per-em="1024" ascent="1024" descent="0"/>
    <missing-glyph horiz-adv-x="1024"/>${drawn.join('')}</font></defs></svg>`;
  // A fixed time of creation, so that the same list makes the same file.
  return compress(svg2ttf(svg, { ts: 0, description: 'Icons of Kestova' }).buffer);
}

function makeTable() {
  const rows = codeTable().map(([name, code]) => `  ${name}: 0x${code.toString(16)},\n`);
  return `// The icon font's glyphs and their code points. Made by scripts/assets/makeIcons.mjs, together with the font.

export const glyphs = {
${rows.join('')}} as const;

export type GlyphName = keyof typeof glyphs;
`;
}

const folder = new URL('../../src/ui/icons/', import.meta.url);
writeFileSync(new URL('glyphs.ts', folder), makeTable());
for (const font of fonts) writeFileSync(new URL(font.file, folder), await makeFont(font));
