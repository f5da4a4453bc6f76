// Opens a test account by its name, or the one with the next number.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { TestField } from '#devtools/page/TestField.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import css from './TestAccountBox.module.css';
import { TestAccountStore } from './TestAccountStore.ts';

export const TestAccountBox = observer(function TestAccountBox() {
  const [store] = useState(() => new TestAccountStore());
  useEffect(() => void store.loadSecret(), [store]);
  return (
    <div className={css.box}>
      <TestField
        placeholder="测试账号，例如 Test001"
        value={store.name}
        onChangeText={(name) => store.setName(name)}
      />
      <TestField
        type="password"
        placeholder="正式环境口令，测试库可留空"
        value={store.secret}
        onChangeText={(secret) => store.setSecret(secret)}
      />
      <div className={css.buttons}>
        <ZButton title="登录" style={BUTTON} onPress={() => void store.signIn()} />
        <ZButton title="顺延登录" style={BUTTON} onPress={() => void store.onDeferLogin()} />
        {store.nextName !== null && <small>{store.nextName}</small>}
      </div>
    </div>
  );
});

const BUTTON = { width: '100%', margin: 0 };
