namespace Pavuro.Model;

/// <summary>What attribute settings belong to.</summary>
public enum AttributeSettingWoType : byte
{
    Avatar = 0,
    HoverCraft = 1,
}
