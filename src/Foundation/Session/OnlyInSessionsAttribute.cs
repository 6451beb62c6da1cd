namespace Pavuro.Foundation;

/// <summary>
/// On what is there only as long as there is a session. Whoever hands it out says by a question mark that it may be missing, or throws. So
/// the build refuses to ask for null what has no question mark.
/// </summary>
/// <param name="find">What has one.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property)]
public sealed class OnlyInSessionsAttribute(string find) : Attribute
{
    public string Find { get; } = find;
}
