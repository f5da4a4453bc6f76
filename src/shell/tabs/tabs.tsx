// Which component shows which tab.
import { MonthPage } from '#home/month/MonthPage.tsx';
import { WeekPage } from '#home/week/WeekPage.tsx';
import { Mine } from '#settings/profile/Mine.tsx';
import { HomePage } from '#shell/home/HomePage.tsx';

/**
 * The keys are route names: `WideSidebar` looks for 'Home' and 'Mine' in exactly this spelling.
 */
export const tabs = { Home: HomePage, Week: WeekPage, Month: MonthPage, Mine };
