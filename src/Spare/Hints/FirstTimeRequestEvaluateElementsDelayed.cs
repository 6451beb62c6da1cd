using Pavuro.Client.Hints;

namespace Pavuro.Spare;

/// <summary>A <see cref="FirstTimeRequestActivatableElementsEvaluation"/> with the name that some screens use.</summary>
public sealed class FirstTimeRequestEvaluateElementsDelayed : FirstTimeRequestActivatableElementsEvaluation;
