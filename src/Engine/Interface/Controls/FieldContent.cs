namespace Pavuro.Engine;

/// <summary>What a text field takes.</summary>
public enum FieldContent
{
    Anything,
    Integer,
    Decimal,
    LettersAndDigits,

    /// <summary>Anything, shown as dots and never copied.</summary>
    Password,
}
