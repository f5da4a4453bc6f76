// A list as a page over others.
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { TaskCategoryDetailScene } from './TaskCategoryDetailScene.tsx';

/**
 * The route's params become the scene's props. Without isHome among them the scene counts as
 * opened over others, with a plain NavBar and a way back.
 */
export const TaskCategoryDetailPage = screenObserver<
  BaseStore,
  ScreenProps<RootRoutes, 'TaskCategoryDetailPage'>
>(BaseStore, ({ route }) => <TaskCategoryDetailScene {...route.params} />);
