// Dresses what it holds in a theme that is not the active one, and follows its changes. The editor's dialogs and sheets need it:
// they hang outside the page, and would wear the active theme.
import type { ReactNode } from 'react';
import { CustomThemeContainer, CustomThemePickerContainer } from './CustomThemeContainer.tsx';
import type { EditedTheme } from './EditedTheme.ts';

export const WithTheme = ({ theme, children }: { theme: EditedTheme; children: ReactNode }) => (
  <CustomThemeContainer theme={theme}>
    <CustomThemePickerContainer>{children}</CustomThemePickerContainer>
  </CustomThemeContainer>
);
