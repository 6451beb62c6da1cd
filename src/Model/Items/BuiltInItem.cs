namespace Pavuro.Model;

/// <summary>The items that every builder has.</summary>
public enum BuiltInItem : byte
{
    CubeModel = 1,
    Group = 2,
}
