using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers;

/// <summary>
/// Several sessions run one after the other in the same process, and static fields would carry state from one to the next. So the client
/// has no mutable static fields, unless an attribute explains why a field is harmless.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaticStateAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("PAVURO6", "Static state outlives the session",
        "{0} keeps its value in the next session: store it in SessionState, the game, a player or a scene, or explain with [OutlivesSessions] why that is harmless",
        "Lifetime", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Executables may have static state that lasts as long as the process.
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
                // Events that only forward their listeners have explicit accessors.
                IEventSymbol news => news.AddMethod is { IsImplicitlyDeclared: true },
                _ => false,
            };
            // Properties also have a field.
            var named = (member as IFieldSymbol)?.AssociatedSymbol ?? member;
            if (canChange && !named.GetAttributes()
                .Any(attribute => SymbolEqualityComparer.Default.Equals(attribute.AttributeClass, exception)))
                report(Diagnostic.Create(rule, named.Locations[0], named.Name));
        }
    }

    /// <summary>
    /// Whether the field is a list or an array that starts empty. Those with initial values are tables, which never change.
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

    /// <summary>
    /// Whether the type is a mutable class of the game. The engine's classes are shapes, textures and templates, which are shared.
    /// </summary>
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
