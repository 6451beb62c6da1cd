using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Pavuro.Analyzers;

/// <summary>
/// Scene objects and components that were destroyed equal null, but only with <c>==</c>. Other null checks only compare the reference and
/// take destroyed objects for existing ones, so they are errors wherever an object may have been destroyed.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("PAVURO1", "Null check ignores destroyed objects",
        "{0} doesn't detect that this {1} was destroyed: insert .OrNull() before it, or compare with == null", "Lifetime",
        DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // The engine itself only stores existing objects.
            if (start.Compilation.GetTypeByMetadataName("Pavuro.Engine.EngineObject") is not { } thing
                || IsDeclaredWith(thing, start.Compilation.Assembly))
                return;
            start.RegisterOperationAction(operation => Check(operation, thing), NullCheckAnalyzer.Kinds);
        });
    }

    static void Check(OperationAnalysisContext context, INamedTypeSymbol thing)
    {
        var (value, type, form) = NullCheckAnalyzer.Read(context.Operation);
        if (type is null || !NullCheckAnalyzer.Derives(type, thing) || value is not null && IsCertain(value, thing)
            || IsAskedAfterwards(context.Operation, thing))
            return;
        context.ReportDiagnostic(Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), form, type.Name));
    }

    /// <summary>
    /// Members of the engine that never return destroyed objects: <c>OrNull</c>, <c>Get</c>, <c>FindAbove</c>, <c>Parent</c> …
    /// </summary>
    static bool IsCertain(IOperation value, INamedTypeSymbol thing)
    {
        while (value is IConversionOperation conversion)
            value = conversion.Operand;
        return value switch
        {
            IConditionalAccessOperation access => IsCertain(access.WhenNotNull, thing),
            ICoalesceOperation choice => IsCertain(choice.Value, thing) && IsCertain(choice.WhenNull, thing),
            IInvocationOperation call => IsDeclaredWith(thing, call.TargetMethod.ContainingAssembly),
            IPropertyReferenceOperation { Property: { SetMethod: not { DeclaredAccessibility: Accessibility.Public } } property } =>
                IsDeclaredWith(thing, property.ContainingAssembly),
            _ => false,
        };
    }

    /// <summary><c>(a ?? b).OrNull()</c></summary>
    static bool IsAskedAfterwards(IOperation operation, INamedTypeSymbol thing) =>
        operation is ICoalesceOperation { Parent: IArgumentOperation { Parent: IInvocationOperation call } }
            && IsDeclaredWith(thing, call.TargetMethod.ContainingAssembly);

    static bool IsDeclaredWith(ISymbol thing, IAssemblySymbol assembly) =>
        SymbolEqualityComparer.Default.Equals(thing.ContainingAssembly, assembly);
}
