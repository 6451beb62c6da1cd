namespace Pavuro.Model;

/// <summary>A logic link from one world object's output to another's input.</summary>
public sealed class Link
{
    public Link() { }

    public Link(int id, int outputWOID, int inputWOID, bool isSet)
    {
        Id = id;
        OutputWOID = outputWOID;
        InputWOID = inputWOID;
        IsSet = isSet;
    }

    public int Id { get; set; } = -1;

    /// <summary>The world object whose output it uses.</summary>
    public int OutputWOID { get; set; } = -1;

    /// <summary>The world object whose input it uses.</summary>
    public int InputWOID { get; set; } = -1;

    /// <summary>Whether it carries a signal.</summary>
    public bool IsSet { get; set; }

    /// <summary>The sender and receiver. Null for objects without logic.</summary>
    internal InputSignalReceiver? Source, Target;
}

/// <summary>The keys of a logic link in a parameter table.</summary>
public enum LinkDataParameter : byte
{
    Id = 0,
    OutputWOID = 1,
    InputWOID = 2,
}
