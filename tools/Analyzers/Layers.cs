using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// The areas of the client stand on floors, and none knows those above it. Projects keep such an order by themselves; within the client
/// every file names the areas that it uses, and this rule looks for those names.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class Layers : DiagnosticAnalyzer
{
    const string Client = "Pavuro.Client";

    /// <summary>From the bottom up. Areas on one floor may use each other. All others stand above, side by side.</summary>
    static readonly string[][] floors =
    [
        ["Session"],
        ["World"],
        ["Physics"],
        ["UI"],
        ["GameModes", "Progression", "Social", "SpawnRoles", "Themes"],
        ["Cameras"],
        ["Avatar"],
        ["Logic"],
        ["Items"],
        ["Vehicles"],
        ["Npcs"],
    ];

    static readonly DiagnosticDescriptor rule = new("PAVURO2", "An area uses one above it",
        "{0} stands below {1} and mustn't know it: let {1} override, subscribe or bring something along", "Layers", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            INamespaceSymbol? client = start.Compilation.GlobalNamespace;
            foreach (string name in Client.Split('.'))
                client = client?.GetNamespaceMembers().FirstOrDefault(inner => inner.Name == name);
            if (client?.GetNamespaceMembers().ToDictionary(area => area.Name, area => FloorOf(area.Name)) is { } areas)
                start.RegisterSemanticModelAction(model => Check(model, areas));
        });
    }

    static int FloorOf(string area) => Array.FindIndex(floors, floor => floor.Contains(area)) is >= 0 and var floor ? floor : floors.Length;

    static void Check(SemanticModelAnalysisContext context, Dictionary<string, int> areas)
    {
        var file = (CompilationUnitSyntax)context.SemanticModel.SyntaxTree.GetRoot(context.CancellationToken);
        string place = file.Members.OfType<BaseNamespaceDeclarationSyntax>().FirstOrDefault()?.Name.ToString() ?? "";
        string own = place.Substring(place.LastIndexOf('.') + 1);
        if (place != $"{Client}.{own}" || !areas.TryGetValue(own, out int floor))
            return;
        foreach (var name in file.DescendantNodes().OfType<IdentifierNameSyntax>())
        {
            string text = name.Identifier.ValueText;
            // Binding a name takes long.
            if (areas.TryGetValue(text, out int other) && other > floor
                && context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is INamespaceSymbol area && area.ToDisplayString() == $"{Client}.{text}")
                context.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), own, text));
        }
    }
}
