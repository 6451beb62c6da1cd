/*
 * Reports using directives at the top of a file if their namespace offers no name that the file
 * mentions. Initialize creates a cache of offered names for each compilation, and Check then runs
 * for its semantic models, possibly on several threads at once. Check compares the file's
 * identifiers with the names that Offered collects from the namespace. An equal name from
 * elsewhere is enough to keep a using, so such a using goes unreported.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// Finds unused usings, because a file's usings show which modules it depends on. Only compares names: the exact rule, IDE0005, compiles
/// everything a second time.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class UnusedUsingAnalyzer : DiagnosticAnalyzer
{
    /// <summary>Extension methods that are called without being named.</summary>
    static readonly ImmutableArray<string> unnamed = ["Add", "Deconstruct", "GetAsyncEnumerator", "GetAwaiter", "GetEnumerator"];

    static readonly DiagnosticDescriptor rule =
        new("PAVURO4", "Unused using", "This file doesn't use {0}", "Layers", DiagnosticSeverity.Warning, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var offered = new ConcurrentDictionary<INamespaceSymbol, HashSet<string>>(SymbolEqualityComparer.Default);
            start.RegisterSemanticModelAction(model => Check(model, offered));
        });
    }

    static void Check(SemanticModelAnalysisContext context, ConcurrentDictionary<INamespaceSymbol, HashSet<string>> offered)
    {
        var file = (CompilationUnitSyntax)context.SemanticModel.SyntaxTree.GetRoot(context.CancellationToken);
        // Filled for the first using that needs it and kept for the rest, so the tokens of a file
        // are walked at most once.
        HashSet<string>? named = null;
        foreach (var line in file.Usings)
        {
            // Skips aliases, static and global usings, and names that don't resolve to a
            // namespace.
            if (line.Alias != null || line.StaticKeyword != default || line.GlobalKeyword != default || line.NamespaceOrType is not { } name
                || context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is not INamespaceSymbol space)
                continue;
            // Comments can refer to types, too.
            named ??= [.. file.DescendantTokens(node => node is not UsingDirectiveSyntax, descendIntoTrivia: true)
                .Where(token => token.IsKind(SyntaxKind.IdentifierToken)).Select(token => token.ValueText)];
            // Two threads may both run Offered for the same namespace, but only one set is stored,
            // and the stored sets are only read.
            var names = offered.GetOrAdd(space, Offered);
            // A namespace with an extension method such as GetAwaiter is never reported, because
            // await calls it without an identifier in the file.
            if (!names.Overlaps(named) && !names.Overlaps(unnamed))
                context.ReportDiagnostic(Diagnostic.Create(rule, line.GetLocation(), space.ToDisplayString()));
        }
    }

    static HashSet<string> Offered(INamespaceSymbol space)
    {
        HashSet<string> names = [];
        foreach (var type in space.GetTypeMembers())
        {
            names.Add(type.Name);
            // Attributes can be written without their suffix: ObsoleteAttribute is entered as both
            // ObsoleteAttribute and Obsolete.
            if (type.Name.EndsWith("Attribute", StringComparison.Ordinal))
                names.Add(type.Name.Substring(0, type.Name.Length - "Attribute".Length));
            // Extension methods are called by their own names, so the name of the type that holds
            // them may not appear in the file at all.
            if (type.MightContainExtensionMethods)
                names.UnionWith(type.GetMembers().Where(member => member is IMethodSymbol { IsExtensionMethod: true })
                    .Concat(type.GetTypeMembers().Where(inner => inner.IsExtension).SelectMany(extension => extension.GetMembers()))
                    .Select(member => member.Name));
        }
        return names;
    }
}
