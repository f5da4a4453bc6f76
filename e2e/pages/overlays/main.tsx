// A page for browser tests: everything that opens over a page. "?dark" shows it dark.
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { toast } from '#core/ports.ts';
import { OverlaysSection } from '#ui/gallery/OverlaysSection.tsx';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { applyTheme } from '#ui/theme/applyTheme.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from '#ui/theme/palettes.ts';
import { makeThemeI } from '#ui/theme/ThemeRecord.ts';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';

// The core's messages go through this port, so it is filled before a section can ask for one.
toast.fill({ error: showToastError, success: showToastSuccess, info: showToastInfo });

/**
 * Only exactly "?dark" counts; "?dark=1" gives the light theme.
 */
const isDark = location.search === '?dark';
// Applied before the first render, so that the page is never drawn without its colours.
applyTheme(makeThemeI(isDark ? THEME_MAIN_DARK : THEME_MAIN, isDark));

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <div style={{ height: '100%', padding: 16, overflowY: 'auto' }}>
      <OverlaysSection />
    </div>
  </StrictMode>,
);
