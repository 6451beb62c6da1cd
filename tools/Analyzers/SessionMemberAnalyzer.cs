using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Pavuro.Analyzers;

/// <summary>
/// The game, its world and its player only exist during a session. Members of these types without a question mark throw instead of being
/// null, so a null check on them is an error. The message names the member that can be null.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SessionMemberAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("PAVURO7", "Null check of a value that is never null",
        "This {0} is never null, because it throws without a session. If it may be missing, use {1}.", "Lifetime",
        DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName("Pavuro.Foundation.OnlyInSessionsAttribute") is { } mark)
                start.RegisterOperationAction(operation => Check(operation, mark),
                    NullCheckAnalyzer.Kinds.AddRange(OperationKind.Binary, OperationKind.Return));
        });
    }

    static void Check(OperationAnalysisContext context, INamedTypeSymbol mark)
    {
        var value = context.Operation switch
        {
            IBinaryOperation comparison => ComparedWithNull(comparison),
            // Callers check the result of a member whose type has a question mark.
            IReturnOperation { Parent.Parent: null or IMethodBodyOperation, ReturnedValue: var answer }
                when context.ContainingSymbol is IMethodSymbol { ReturnNullableAnnotation: NullableAnnotation.Annotated } => answer,
            var question => NullCheckAnalyzer.Read(question).Value,
        };
        while (value is IConversionOperation { IsTryCast: false } conversion)
            value = conversion.Operand;
        if (value?.Type is { } type && FindMark(value, type, mark) is { } found && IsNeverNull(value))
            context.ReportDiagnostic(
                Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), type.Name, found.ConstructorArguments[0].Value));
    }

    /// <summary>The attribute is on the class, or on the property for access to objects that other programs always have.</summary>
    static AttributeData? FindMark(IOperation value, ITypeSymbol type, INamedTypeSymbol mark)
    {
        var found = value is IPropertyReferenceOperation reference ? Find(reference.Property) : null;
        for (var level = type; found is null && level is not null; level = level.BaseType)
            found = Find(level);
        return found;

        AttributeData? Find(ISymbol symbol) => symbol.GetAttributes()
            .FirstOrDefault(attribute => SymbolEqualityComparer.Default.Equals(attribute.AttributeClass, mark));
    }

    static IOperation? ComparedWithNull(IBinaryOperation comparison) =>
        comparison.OperatorKind is not (BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals) ? null
            : IsNull(comparison.RightOperand) ? comparison.LeftOperand
            : IsNull(comparison.LeftOperand) ? comparison.RightOperand
            : null;

    static bool IsNull(IOperation value) => value.ConstantValue is { HasValue: true, Value: null };

    /// <summary>For variables, the initial value decides. For everything else, the declaration does.</summary>
    static bool IsNeverNull(IOperation value) => value switch
    {
        IPropertyReferenceOperation { Property.NullableAnnotation: var declared } => declared == NullableAnnotation.NotAnnotated,
        IFieldReferenceOperation { Field.NullableAnnotation: var declared } => declared == NullableAnnotation.NotAnnotated,
        IParameterReferenceOperation { Parameter.NullableAnnotation: var declared } => declared == NullableAnnotation.NotAnnotated,
        IInvocationOperation { TargetMethod.ReturnNullableAnnotation: var declared } => declared == NullableAnnotation.NotAnnotated,
        // The compiler itself assumes that a variable can be null if it is compared with null.
        ILocalReferenceOperation { Local.DeclaringSyntaxReferences: var declared }
            when declared.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: var first }
                && value.SemanticModel!.GetOperation(first) is { } known => IsNeverNull(known),
        _ => value.SemanticModel!.GetTypeInfo(value.Syntax).Nullability.FlowState == NullableFlowState.NotNull,
    };
}
