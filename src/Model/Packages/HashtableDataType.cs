namespace Pavuro.Model;

/// <summary>The tag in front of each value of a data dictionary in byte form.</summary>
public enum HashtableDataType : byte
{
    Int32 = 0,
    Int32Array = 1,
    Single = 2,
    SingleArray = 3,
    /// <summary>A set of numbers, which becomes a dictionary with the value 0 for each.</summary>
    Int32HashtableKeysOnly = 4,
    Bool = 5,
    BoolArray = 6,
    String = 7,
    Hashtable = 8,
    Byte = 9,
    Int64 = 10,
    Int64Array = 11,
}
