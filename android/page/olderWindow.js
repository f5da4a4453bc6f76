// Runs before the app in the Android package. Phones without Google's store can have a window of 2023: it lacks a few functions of the
// language, which it gets here. One that is older still can't show the app, and says so. The oldest are of 2017 and must be able to
// read this file.
{
  if (!CSS.supports('color', 'color-mix(in srgb, red, blue)')) {
    window.stop();
    document.documentElement.innerHTML =
      '<meta name="viewport" content="width=device-width" /><body style="margin: 20vh 32px; font: 16px/1.6 sans-serif; text-align: center">此手机的系统组件过旧，无法打开Kestova。请更新“Android System WebView”后重试。';
  }

  // oxlint-disable-next-line unicorn/consistent-function-scoping -- nothing of this file may stay in the page
  const add = (owner, name, value) => {
    if (!owner[name]) Object.defineProperty(owner, name, { value, writable: true, configurable: true });
  };

  add(URL, 'parse', (address, base) => {
    try {
      return new URL(address, base);
      // oxlint-disable-next-line no-unused-vars -- the oldest don't know how to leave it out
    } catch (error) {
      return null;
    }
  });

  add(Promise, 'withResolvers', () => {
    const parts = {};
    parts.promise = new Promise((resolve, reject) => Object.assign(parts, { resolve, reject }));
    return parts;
  });

  add(Map, 'groupBy', (items, keyOf) => {
    const groups = new Map();
    let place = 0;
    for (const item of items) {
      const key = keyOf(item, place++);
      const group = groups.get(key);
      if (group) group.push(item);
      else groups.set(key, [item]);
    }
    return groups;
  });

  add(Set.prototype, 'symmetricDifference', function symmetricDifference(other) {
    const result = new Set(this);
    for (const value of other.keys()) {
      if (this.has(value)) result.delete(value);
      else result.add(value);
    }
    return result;
  });

  const iterators = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
  add(iterators, 'some', function some(test) {
    for (const value of this) if (test(value)) return true;
    return false;
  });
}
