namespace Pavuro.Model;

/// <summary>The keys of a logic link in a parameter table.</summary>
public enum LinkDataParameter : byte
{
    Id = 0,
    OutputWOID = 1,
    InputWOID = 2,
}
