namespace Pavuro.Engine;

/// <summary>
/// Marks what a copy of a scene object takes along besides public fields and public properties:
/// a private field that holds a setting, or a class whose instances belong to one component and are copied with it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class)]
public sealed class SettingAttribute : Attribute;
