// What the filter of the developers' page leaves of its sections.
import type { ComponentType } from 'react';

export interface TestAction {
  key: string;
  label: string;
  danger?: boolean;
  onPress: () => void;
}

export interface ActionSection {
  key: string;
  title: string;
  subtitle: string;
  danger?: boolean;
  actions: readonly TestAction[];
  /** A control of its own over the actions, and further words by which the filter finds it. */
  Block?: ComponentType;
  blockWords?: readonly string[];
}

export interface ShownSection extends ActionSection {
  showsBlock: boolean;
  count: number;
}

/** Whether one of the texts contains the query, whatever its case. An empty query is in every text. */
export function includesText(query: string, texts: readonly string[]): boolean {
  const wanted = query.trim().toLowerCase();
  return wanted === '' || texts.some((text) => text.toLowerCase().includes(wanted));
}

/** A section that is itself meant keeps all its actions, any other only those that are. */
export function filterSections(query: string, sections: readonly ActionSection[]): ShownSection[] {
  return sections
    .map((section) => {
      const { title, subtitle, blockWords } = section;
      const isMeant = includesText(query, [title, subtitle]);
      const actions = section.actions.filter(({ label }) => isMeant || includesText(query, [label]));
      const showsBlock = blockWords !== undefined && (isMeant || includesText(query, blockWords));
      return { ...section, actions, showsBlock, count: actions.length + Number(showsBlock) };
    })
    .filter(({ count }) => count > 0);
}
