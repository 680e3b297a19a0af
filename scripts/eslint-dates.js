/**
 * Dates of the bank are read in one place. `new Date` takes the day of "05.03.2027" for the month, and gives another
 * answer in each browser.
 */
export const datesRule = {
  meta: {
    type: 'problem',
    schema: [],
    messages: { text: 'Read it with readStamp or readDay of core/utils/dates.' },
  },
  create(context) {
    const { esTreeNodeToTSNodeMap, program } = context.sourceCode.parserServices;
    const checker = program.getTypeChecker();
    const isText = (node) =>
      !/^(-?\d+|number|.*\bDate)$/.test(
        checker.typeToString(checker.getTypeAtLocation(esTreeNodeToTSNodeMap.get(node))),
      );
    return {
      'NewExpression[callee.name="Date"][arguments.length=1]': (node) => {
        if (isText(node.arguments[0])) context.report({ node, messageId: 'text' });
      },
      'CallExpression[callee.object.name="Date"][callee.property.name="parse"]': (node) =>
        context.report({ node, messageId: 'text' }),
    };
  },
};
