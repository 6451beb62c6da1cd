using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// Several sessions follow each other in one run of the program, and what a static field holds the next one finds there. So the client has
/// none that can change, except where an attribute tells why that harms nobody.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaticState : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("PAVURO6", "Static state outlives the session",
        "{0} can change, and the next session finds what this one leaves there: keep it in SessionState, with the game, a player or a scene, or say with [OutlivesSessions] why it harms nobody",
        "Lifetime", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // What only the program itself knows lasts as long as it does.
            if (start.Compilation.Options.OutputKind == OutputKind.DynamicallyLinkedLibrary
                && start.Compilation.GetTypeByMetadataName("Pavuro.Foundation.OutlivesSessionsAttribute") is { } exception)
                start.RegisterSymbolAction(found => Check((INamedTypeSymbol)found.Symbol, exception, found.ReportDiagnostic),
                    SymbolKind.NamedType);
        });
    }

    static void Check(INamedTypeSymbol type, INamedTypeSymbol exception, Action<Diagnostic> report)
    {
        foreach (var member in type.GetMembers())
        {
            bool canChange = member switch
            {
                { IsStatic: false } => false,
                IFieldSymbol field => !field.IsConst && (!field.IsReadOnly || IsToBeFilled(field) || HasState(field.Type)),
                // One that only passes listeners on has its own accessors.
                IEventSymbol news => news.AddMethod is { IsImplicitlyDeclared: true },
                _ => false,
            };
            // Of a property there is a field, too.
            var named = (member as IFieldSymbol)?.AssociatedSymbol ?? member;
            if (canChange && !named.GetAttributes()
                .Any(attribute => SymbolEqualityComparer.Default.Equals(attribute.AttributeClass, exception)))
                report(Diagnostic.Create(rule, named.Locations[0], named.Name));
        }
    }

    /// <summary>
    /// A list or an array that begins empty. One that is written down with its contents is a table, which nobody changes.
    /// </summary>
    static bool IsToBeFilled(IFieldSymbol field)
    {
        if (field.Type is not IArrayTypeSymbol && !field.Type.AllInterfaces.Any(type => type.Name == "ICollection"))
            return false;
        var value = (field.AssociatedSymbol ?? field).DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() switch
        {
            VariableDeclaratorSyntax variable => variable.Initializer?.Value,
            PropertyDeclarationSyntax property => property.Initializer?.Value,
            _ => null,
        };
        return value is CollectionExpressionSyntax { Elements.Count: 0 } or BaseObjectCreationExpressionSyntax { Initializer: null }
            or ArrayCreationExpressionSyntax { Initializer: null };
    }

    /// <summary>An object of the game's own that changes. The engine's are shapes, pictures and templates, which all share.</summary>
    static bool HasState(ITypeSymbol type)
    {
        string place = type.ContainingNamespace?.ToDisplayString() ?? "";
        return type.TypeKind == TypeKind.Class && place.StartsWith("Pavuro.", StringComparison.Ordinal) && place != "Pavuro.Engine"
            && type.GetMembers().Any(member => member switch
        {
            { IsStatic: true } => false,
            IFieldSymbol field => !field.IsReadOnly || IsToBeFilled(field),
            IPropertySymbol property => property.SetMethod is { IsInitOnly: false },
            _ => false,
        });
    }
}
