// The first tab.
import { NotYetBuilt } from '#shell/navigation/OpenPage.tsx';

export const HomePage = () => <NotYetBuilt />;
