namespace Pavuro.Client.Editor;

/// <summary>An object that a builder has moved in this frame.</summary>
/// <param name="MoveValue">How far it was moved.</param>
/// <param name="MoveToGridPos">It snapped into the grid.</param>
public readonly record struct TranslateSoundData(float MoveValue, bool MoveToGridPos, Vector3 WorldPos);
