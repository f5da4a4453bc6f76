// A file that got lost on the way would leave the first picture there for ever, or a page without its looks: the browser asks for it
// again only when the page is opened anew. Loaded first, so that it hears of every other one.
addEventListener(
  'error',
  ({ target }) => {
    // The app can do without some, so a script counts only if the picture stays.
    if (target.tagName === 'SCRIPT') whenLoaded(() => offerReload(document.getElementById('splash')));
    if (target.rel === 'stylesheet') whenLoaded(() => offerReload(document.body));
  },
  true,
);

/** By then the page is read, and every script had its turn. Later on, pages that lack something say so themselves. */
function whenLoaded(act) {
  addEventListener('load', act, { once: true });
}

function offerReload(place) {
  if (!place) return;
  const button = document.createElement('button');
  button.className = 'lost-file';
  button.textContent = '页面加载失败，点击重新打开应用';
  button.addEventListener('click', () => location.reload());
  place.append(button);
}
