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

const placeOf = (file: ts.SourceFile, node: ts.Node) =>
  `${relative('', file.fileName)}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1}`;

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

  /** `from` has the part: what stands before the dot, or the pattern that takes it out. */
  const partsAt = (file: ts.SourceFile, from: ts.Node, name: string, part?: ts.Symbol): Use[] => {
    const [declaration] = part?.declarations ?? [];
    if (!declaration || !program.isSourceFileDefaultLibrary(declaration.getSourceFile())) return [];
    if (asksFirst(file, name)) return [];
    const { parent } = declaration;
    const declared = ts.isInterfaceDeclaration(parent) ? parent.name.text : undefined;
    const isStatic = declared === undefined || declared.endsWith('Constructor');
    const place = placeOf(file, from);
    // What several interfaces have in common is declared apart from them.
    const owner = isStatic ? from.getText(file) : checker.getTypeAtLocation(from).getSymbol()?.name;
    return [...new Set([declared, owner].map(ownerNamed))].map((each) => ({
      owner: each,
      name,
      isStatic,
      place,
    }));
  };

  /** What a component sets of its style. */
  const stylesAt = (file: ts.SourceFile, node: ts.ObjectLiteralExpression): Use[] => {
    const type = checker.getContextualType(node);
    return node.properties.flatMap(({ name }) => {
      if (!type || !name || !ts.isIdentifier(name)) return [];
      const [declaration] = checker.getNonNullableType(type).getProperty(name.text)?.declarations ?? [];
      if (!declaration?.getSourceFile().fileName.includes('/csstype/')) return [];
      return { owner: 'CSSStyleProperties', name: name.text, isStatic: false, place: placeOf(file, name) };
    });
  };

  const found: Use[] = [];
  for (const file of program.getSourceFiles()) {
    if (file.isDeclarationFile || file.fileName.includes('node_modules')) continue;
    const visit = (node: ts.Node): void => {
      if (ts.isPropertyAccessExpression(node)) {
        const { expression, name } = node;
        found.push(...partsAt(file, expression, name.text, checker.getSymbolAtLocation(name)));
      }
      if (ts.isObjectBindingPattern(node)) {
        for (const { propertyName, name } of node.elements) {
          const text = (propertyName ?? name).getText(file);
          found.push(...partsAt(file, node, text, checker.getTypeAtLocation(node).getProperty(text)));
        }
      }
      if (ts.isObjectLiteralExpression(node)) found.push(...stylesAt(file, node));
      ts.forEachChild(node, visit);
    };
    visit(file);
  }
  return found;
}
