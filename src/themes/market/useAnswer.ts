// What the server says about an id that a page shows.
import { useEffect, useState } from 'react';

/** undefined until the answer is there. A late one about an earlier id counts for nothing. `ask` must stay the same function. */
export function useAnswer<Id, Answer>(id: Id, ask: (id: Id) => Promise<Answer>): Answer | undefined {
  const [latest, setLatest] = useState<{ id: Id; answer: Answer }>();
  useEffect(() => {
    let isAwaited = true;
    void ask(id).then((answer) => {
      if (isAwaited) setLatest({ id, answer });
    });
    return () => {
      isAwaited = false;
    };
  }, [id, ask]);
  return latest?.id === id ? latest.answer : undefined;
}
