// A page for browser tests: the gallery that `npm run dev` shows to developers.
import '#ui/gallery/main.tsx';
