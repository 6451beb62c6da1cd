namespace Pavuro.Model;

/// <summary>The keys of a blueprint's stored values.</summary>
public enum BlueprintData : short
{
    Undefined = 0,
    ClientSideType = 1,
    ChildrenMap = 2,
    AvatarAccessoryData2 = 4,
}
