using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// The lowest areas of the client stand on each other and know none above them. Projects keep such an order by themselves; within the
/// client every file names the areas that it uses, and this rule looks for those names.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class Layers : DiagnosticAnalyzer
{
    const string Client = "Pavuro.Client.";

    /// <summary>From the bottom up. All others stand above them, side by side.</summary>
    static readonly ImmutableArray<string> lowest = ["Session", "World", "Physics"];

    static readonly DiagnosticDescriptor rule = new("PAVURO2", "An area uses one above it",
        "{0} stands below {1} and mustn't know it: let {1} override, subscribe or bring something along", "Layers", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSemanticModelAction(Check);
    }

    static void Check(SemanticModelAnalysisContext context)
    {
        var file = (CompilationUnitSyntax)context.SemanticModel.SyntaxTree.GetRoot(context.CancellationToken);
        string? place = file.Members.OfType<BaseNamespaceDeclarationSyntax>().FirstOrDefault()?.Name.ToString();
        int level = place?.StartsWith(Client, StringComparison.Ordinal) == true ? lowest.IndexOf(place.Substring(Client.Length)) : -1;
        if (level < 0)
            return;
        foreach (var name in file.DescendantNodes().OfType<IdentifierNameSyntax>())
        {
            string text = name.Identifier.ValueText;
            // Binding a name takes long; nearly all are out of the question.
            if (!char.IsUpper(text[0]) || lowest.IndexOf(text) is var other && other >= 0 && other <= level || name.Parent is MemberAccessExpressionSyntax access && access.Name == name)
                continue;
            if (context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is INamespaceSymbol area && area.ToDisplayString() == Client + text)
                context.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), lowest[level], text));
        }
    }
}
