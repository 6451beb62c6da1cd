/*
 * Puts a typed Value over the untyped one of the base class.
 */
namespace Pavuro.Client.World;

/// <inheritdoc/>
public class QBRuntimeDataVariableT<T> : QBRuntimeDataVariable
{
    internal QBRuntimeDataVariableT(QBWorldObjectClient owner, string variableId, float sendInterval, bool writeThrough)
        : base(owner, variableId, sendInterval, writeThrough)
    {
    }

    public new virtual T Value
    {
        // Unboxing needs the exact type: a boxed int read as float throws.
        get => (T)base.Value!;
        set => base.Value = value;
    }
}
