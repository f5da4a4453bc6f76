// A page that opens itself again, to stack as many as a test needs.
import { useEffect, useState } from 'react';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import type { Routes } from './Routes.ts';

/**
 * Shows the value from its route parameters and navigates to the same route with one more, so 1
 * leads to 2.
 */
export function NumberPage({ navigation, route }: ScreenProps<Routes, 'Number'>) {
  const { value } = route.params;
  const [hasArrived, setHasArrived] = useState(false);
  // The latest transition decides: one that closes the page takes "arrived" away again. What
  // `addListener` returns becomes the effect's cleanup.
  useEffect(
    () => navigation.addListener('transitionEnd', ({ data }) => setHasArrived(!data.closing)),
    [navigation],
  );
  return (
    <div className="page">
      <button onClick={navigation.goBack}>Back</button>
      <button onClick={() => navigation.navigate('Number', { value: value + 1 })}>Next</button>
      <h1>{`Number ${value}${hasArrived ? ' arrived' : ''}`}</h1>
    </div>
  );
}
