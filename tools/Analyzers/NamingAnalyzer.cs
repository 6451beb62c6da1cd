using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Pavuro.Analyzers;

/// <summary>Checks the first letter of names. The compiler could do this, too, but would take as long for it as for compiling.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NamingAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule =
        new("PAVURO3", "Breaks a naming rule", "{0} must start with {1}: {2}", "Naming", DiagnosticSeverity.Warning, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSymbolAction(found => Check(found.Symbol, found.ReportDiagnostic), SymbolKind.Field, SymbolKind.Parameter);
        context.RegisterOperationAction(found => Check(((IVariableDeclaratorOperation)found.Operation).Symbol, found.ReportDiagnostic),
            OperationKind.VariableDeclarator);
    }

    static void Check(ISymbol symbol, Action<Diagnostic> report)
    {
        var (what, isUpper) = symbol switch
        {
            // Enum members may have the names under which they are sent.
            IFieldSymbol { ContainingType.TypeKind: TypeKind.Enum } => default,
            IFieldSymbol { IsConst: true } or ILocalSymbol { IsConst: true } => ("A constant", true),
            IFieldSymbol { DeclaredAccessibility: Accessibility.Private, IsImplicitlyDeclared: false } => ("A private field", false),
            ILocalSymbol => ("A variable", false),
            // Parameters of records are also properties.
            IParameterSymbol { ContainingSymbol: IMethodSymbol { ContainingType.IsRecord: false } } => ("A parameter", false),
            _ => default,
        };
        // "_" is for unused values.
        if (what is not null && symbol.Name.Length > 0 && symbol.Name != "_"
            && (isUpper ? !char.IsUpper(symbol.Name[0]) : !char.IsLower(symbol.Name[0])))
            report(Diagnostic.Create(rule, symbol.Locations[0], what, isUpper ? "a capital letter" : "a small letter", symbol.Name));
    }
}
