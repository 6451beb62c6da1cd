namespace Pavuro.Foundation;

/// <summary>
/// Marks types and properties that exist only during a session. Members that return them are either nullable or throw, so the build rejects
/// null checks on non-nullable ones.
/// </summary>
/// <param name="find">The nullable expression to use for null checks.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property)]
public sealed class OnlyInSessionsAttribute(string find) : Attribute
{
    public string Find { get; } = find;
}
