using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// Enforces the order of the client's modules in GameModules.cs: no module may use one above it. Projects enforce such an order themselves.
/// Within the client, all files name the modules that they use, and this rule checks those names.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ModuleOrderAnalyzer : DiagnosticAnalyzer
{
    const string Client = "Pavuro.Client", List = "GameModules", Suffix = "Module";

    /// <summary>Below all others, and not in the list.</summary>
    const string Ground = "Session";

    static readonly DiagnosticDescriptor rule = new("PAVURO2", "Module uses a higher one",
        "{0} can't use {1}, which is above it: let {1} subscribe to an event, override a method, or implement an interface", "Layers",
        DiagnosticSeverity.Error, true);

    static readonly DiagnosticDescriptor unlisted = new("PAVURO5", "Module isn't listed",
        "{0} isn't in the list of modules: add {0}Module to GameModules.cs", "Layers", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule, unlisted];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Other projects that use the client may use all of it.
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
            // Last, because binding names is slow.
            if (areas.TryGetValue(text, out int other) && other > floor
                && context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is INamespaceSymbol area
                && area.ToDisplayString() == $"{Client}.{text}")
                context.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), own, text));
        }
    }
}
