// A week whose journal was begun on several devices by an earlier version has several. Each leads to the others.
import { hasAiReview } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { NoteCard, ReviewSummaryRow } from './history/NoteCard.tsx';
import css from './OtherJournals.module.css';

interface OtherJournalsProps {
  journals: readonly Note[];
  onOpen: (journal: Note) => void;
}

export const OtherJournals = ({ journals, onOpen }: OtherJournalsProps) =>
  journals.map((journal) => (
    <div key={journal._id} className={css.card}>
      <NoteCard data={journal} title="另一篇周记" onPress={() => onOpen(journal)}>
        {hasAiReview(journal) && <ReviewSummaryRow note={journal} />}
      </NoteCard>
    </div>
  ));
