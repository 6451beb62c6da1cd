namespace Pavuro.Model;

/// <summary>How a modifier changes a value, in the order in which they are applied.</summary>
public enum AvatarModifierType
{
    Multiply,
    Addition,
    Override,
}
