using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// The areas of the client stand one on the other, in the order of the list in Areas.cs, and none knows those above it. Projects keep such
/// an order by themselves; within the client every file names the areas that it uses, and this rule looks for those names.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class Layers : DiagnosticAnalyzer
{
    const string Client = "Pavuro.Client", List = "Areas", Suffix = "Area";

    /// <summary>Stands below all others, and has no place in the list.</summary>
    const string Ground = "Session";

    static readonly DiagnosticDescriptor rule = new("PAVURO2", "An area uses one above it",
        "{0} stands below {1} and mustn't know it: let {1} override, subscribe or bring something along", "Layers",
        DiagnosticSeverity.Error, true);

    static readonly DiagnosticDescriptor unlisted = new("PAVURO5", "An area stands nowhere",
        "{0} has no place among the areas: add its {0}Area to the list in Areas.cs", "Layers", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule, unlisted];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Others that use the client may know all of it.
            if (start.Compilation.GetTypeByMetadataName($"{Client}.{List}")?.DeclaringSyntaxReferences.FirstOrDefault() is not { } list)
                return;
            string[] order = [Ground, .. list.GetSyntax(start.CancellationToken).DescendantNodes().OfType<ObjectCreationExpressionSyntax>()
                .Select(creation => creation.Type.ToString()).Select(type => type.Substring(0, type.Length - Suffix.Length))];
            var areas = order.Select((area, place) => (area, place)).ToDictionary(entry => entry.area, entry => entry.place);
            start.RegisterSemanticModelAction(model => Check(model, areas));
        });
    }

    static void Check(SemanticModelAnalysisContext context, Dictionary<string, int> areas)
    {
        var file = (CompilationUnitSyntax)context.SemanticModel.SyntaxTree.GetRoot(context.CancellationToken);
        if (file.Members.OfType<BaseNamespaceDeclarationSyntax>().FirstOrDefault()?.Name is not QualifiedNameSyntax place
            || place.Left.ToString() != Client)
            return;
        string own = place.Right.Identifier.ValueText;
        if (!areas.TryGetValue(own, out int floor))
        {
            context.ReportDiagnostic(Diagnostic.Create(unlisted, place.GetLocation(), own));
            return;
        }
        foreach (var name in file.DescendantNodes().OfType<IdentifierNameSyntax>())
        {
            string text = name.Identifier.ValueText;
            // Binding a name takes long.
            if (areas.TryGetValue(text, out int other) && other > floor
                && context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is INamespaceSymbol area
                && area.ToDisplayString() == $"{Client}.{text}")
                context.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), own, text));
        }
    }
}
