// What the app's own sources use of the platform. Their types tell what an object is, so no name is taken for another.
import { relative } from 'node:path';
import ts from 'typescript';
import type { Use } from './platformParts.ts';

/** What asks first can do without: `'share' in navigator`, `typeof bytes.toHex`, `?.(`. */
const asksFirst = (file: ts.SourceFile, name: string) =>
  new RegExp(`'${name}' in |typeof [\\w.]+\\.${name}\\b|\\.${name}\\?\\.\\(`).test(file.text);

/** Declarations split what the browsers' data has under one name. */
const ownerNamed = (name = '') =>
  name.replace(/Constructor$/, '').replace(/^(?:Array|Map|Set|String)Iterator$|^IteratorObject$/, 'Iterator');

function readProgram(folder: string): ts.Program {
  const { config } = ts.readConfigFile('tsconfig.json', (path) => ts.sys.readFile(path)) as {
    config: object;
  };
  const sources = {
    ...config,
    include: [folder],
    exclude: ['**/*.test.*', '**/testing/**', '**/gallery/**'],
  };
  const { fileNames, options } = ts.parseJsonConfigFileContent(sources, ts.sys, process.cwd());
  return ts.createProgram(fileNames, options);
}

export function findInSources(folder: string): Use[] {
  const program = readProgram(folder);
  const checker = program.getTypeChecker();

  const partsAt = (file: ts.SourceFile, node: ts.PropertyAccessExpression): Use[] => {
    const name = node.name.text;
    const declaration = checker.getSymbolAtLocation(node.name)?.declarations?.[0];
    if (!declaration || !program.isSourceFileDefaultLibrary(declaration.getSourceFile())) return [];
    if (asksFirst(file, name)) return [];
    const { parent } = declaration;
    const declared = ts.isInterfaceDeclaration(parent) ? parent.name.text : undefined;
    const isStatic = declared === undefined || declared.endsWith('Constructor');
    const place = `${relative('', file.fileName)}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1}`;
    // What several interfaces have in common is declared apart from them.
    const owner = isStatic
      ? node.expression.getText(file)
      : checker.getTypeAtLocation(node.expression).getSymbol()?.name;
    return [...new Set([declared, owner].map(ownerNamed))].map((each) => ({
      owner: each,
      name,
      isStatic,
      place,
    }));
  };

  const found: Use[] = [];
  for (const file of program.getSourceFiles()) {
    if (file.isDeclarationFile || file.fileName.includes('node_modules')) continue;
    const visit = (node: ts.Node): void => {
      if (ts.isPropertyAccessExpression(node)) found.push(...partsAt(file, node));
      ts.forEachChild(node, visit);
    };
    visit(file);
  }
  return found;
}
