// Puts the package's own classes on the Java of this machine, with stand-ins for the parts of Android that they use.
import { globSync, mkdirSync, rmSync } from 'node:fs';
import { run } from './run.ts';
import { tools } from './tools.ts';

const output = 'android/build/test';
const loose = 'android/build/loose.jar';

const classPath = [output, tools.json, 'android/build/classes.jar', 'android/build/newer', loose].join(':');

/** What `java` needs before the name of a class. */
export const javaOptions = ['-Duser.timezone=Asia/Shanghai', '-cp', classPath];

/** The package is built by then. */
export function compileTests(): void {
  rmSync(output, { recursive: true, force: true });
  mkdirSync(output);
  const javac = (path: string, files: string[]) =>
    run('javac', ['-Xlint:-options', '-cp', path, '-d', output, ...files]);
  javac(tools.asm, ['android/test/stand-ins/LooseJar.java']);
  run('java', ['-cp', `${output}:${tools.asm}`, 'LooseJar', tools.api, loose]);
  javac(classPath, globSync(['android/test/stand-ins/android/**/*.java', 'android/test/app/**/*.java']));
}

/** Names of the classes with tests; each runs on a phone of its own. */
export const testClasses = (): string[] =>
  globSync('**/*Test.java', { cwd: 'android/test' }).map((file) => file.slice(0, -5).replaceAll('/', '.'));
