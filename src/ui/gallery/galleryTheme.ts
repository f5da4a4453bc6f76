// The theme that the gallery is shown in: any built-in palette, light or dark.
import { makeAutoObservable } from 'mobx';
import { generateDarkTheme, generateLightTheme } from '#ui/theme/generateTheme.ts';
import { makeThemeI } from '#ui/theme/ThemeRecord.ts';

class GalleryTheme {
  main = '#FA4778';
  /** "/gallery?dark" starts dark. */
  isDark = location.search === '?dark';

  constructor() {
    makeAutoObservable(this);
  }

  get record() {
    const generate = this.isDark ? generateDarkTheme : generateLightTheme;
    return makeThemeI(generate(this.main), this.isDark);
  }

  setMain(main: string): void {
    this.main = main;
  }

  toggleDark(): void {
    this.isDark = !this.isDark;
  }
}

export const galleryTheme = new GalleryTheme();
