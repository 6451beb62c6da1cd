using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Pavuro.Analyzers;

/// <summary>Recognizes null checks in all forms except <c>==</c>.</summary>
static class NullCheckAnalyzer
{
    internal static readonly ImmutableArray<OperationKind> Kinds =
    [
        OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment, OperationKind.ConstantPattern,
        OperationKind.RecursivePattern, OperationKind.DeclarationPattern, OperationKind.TypePattern, OperationKind.IsType,
    ];

    /// <summary>
    /// Returns the checked value, its type and the form of the check. The type is null if this isn't a null check, and the value is null if
    /// it is part of a larger one.
    /// </summary>
    internal static (IOperation? Value, ITypeSymbol? Type, string Form) Read(IOperation operation) => operation switch
    {
        IConditionalAccessOperation access => (access.Operation, access.Operation.Type, "?."),
        ICoalesceOperation coalesce => (coalesce.Value, coalesce.Value.Type, "??"),
        ICoalesceAssignmentOperation assignment => (assignment.Target, assignment.Target.Type, "??="),
        IIsTypeOperation test when test.ValueOperand.Type is { } known && Derives(known, test.TypeOperand) =>
            (test.ValueOperand, known, "is"),
        IPatternOperation pattern when OnlyAsksForNull(pattern) => (ValueOf(pattern), pattern.InputType, "is"),
        _ => default,
    };

    /// <summary>
    /// Patterns that name a type check for that type. Patterns without one, or with the type that is already known, check for null.
    /// </summary>
    static bool OnlyAsksForNull(IPatternOperation pattern) => pattern switch
    {
        IRecursivePatternOperation asking
            when asking.PropertySubpatterns.Any(part => part.Member is IPropertyReferenceOperation { Property.Name: "IsDestroyed" }) =>
                false,
        IConstantPatternOperation constant => constant.Value.ConstantValue is { HasValue: true, Value: null },
        IRecursivePatternOperation or IDeclarationPatternOperation { MatchedType: not null } or ITypePatternOperation =>
            Derives(pattern.InputType, pattern.NarrowedType),
        _ => false,
    };

    /// <summary>The value that a pattern is applied to.</summary>
    static IOperation? ValueOf(IOperation pattern)
    {
        var place = pattern.Parent;
        while (place is IPatternOperation and not IRecursivePatternOperation)
            place = place.Parent;
        return place switch
        {
            IIsPatternOperation test => test.Value,
            ISwitchExpressionArmOperation { Parent: ISwitchExpressionOperation choice } => choice.Value,
            IPropertySubpatternOperation part => part.Member,
            _ => null,
        };
    }

    internal static bool Derives(ITypeSymbol type, ITypeSymbol from)
    {
        if (type is ITypeParameterSymbol parameter)
        {
            foreach (var constraint in parameter.ConstraintTypes)
                if (Derives(constraint, from))
                    return true;
            return false;
        }
        for (var level = type; level is not null; level = level.BaseType)
            if (SymbolEqualityComparer.Default.Equals(level, from))
                return true;
        return false;
    }
}
