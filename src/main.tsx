// The app's entry.
import { createRoot } from 'react-dom/client';

createRoot(document.getElementById('root')!).render(<p>Kestova</p>);
