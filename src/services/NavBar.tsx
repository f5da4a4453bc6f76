// The top bar of a page: the way back, a title and whatever the page puts at the right.
import { observer } from 'mobx-react-lite';
import { createContext, useContext, type CSSProperties, type ReactNode } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useNavigation } from '#platform/screen/navigation/useNavigation.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './NavBar.module.css';

/** How a page closes the pane in which it is the lowest: it has nothing to go back to there. */
const PaneDismissContext = createContext<(() => void) | null>(null);

export const usePaneDismiss = (): (() => void) | null => useContext(PaneDismissContext);

/** What "back" does on this page: the lowest one of a pane closes the pane. null: there is nowhere to go. */
export function useGoBack(): (() => void) | null {
  const navigation = useNavigation();
  const dismissPane = usePaneDismiss();
  return navigation.canGoBack() ? navigation.goBack : dismissPane;
}

interface PaneDismissProviderProps {
  onDismiss: () => void;
  children: ReactNode;
}

/** Stands around the pages of a pane that opens beside a list, and lets the lowest of them close it. */
export const PaneDismissProvider = ({ onDismiss, children }: PaneDismissProviderProps) => (
  <PaneDismissContext value={onDismiss}>{children}</PaneDismissContext>
);

export interface NavBarProps {
  title?: string;
  /** Each takes the place of what usually stands there. */
  renderLeftView?: () => ReactNode;
  renderTitleView?: () => ReactNode;
  renderRightView?: () => ReactNode;
  /** Laid over the look of the bar. */
  style?: CSSProperties;
}

export function NavBar({ title, style, ...slots }: NavBarProps) {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const { renderLeftView, renderTitleView, renderRightView } = slots;
  // A heading without words would only puzzle whoever listens to the page.
  const Title = title ? 'h1' : 'span';
  return (
    <header className={css.bar} style={{ paddingTop: insetTop, ...style }}>
      <div className={css.row}>
        {renderLeftView ? renderLeftView() : <BackButton />}
        {renderTitleView ? renderTitleView() : <Title className={css.title}>{title}</Title>}
        {renderRightView?.()}
      </div>
    </header>
  );
}

const BackButton = observer(function BackButton() {
  const goBack = useGoBack();
  if (!goBack) return <span className={css.back} />;
  return (
    <button type="button" className={`flush ${css.back}`} aria-label="返回" onClick={goBack}>
      <IconFont name="icon_left" size={30} />
    </button>
  );
});
