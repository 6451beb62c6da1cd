using Pavuro.Client.Hints;

namespace Pavuro.Spare;

/// <summary>A <see cref="FirstTimeRequestActivatableElementsEvaluation"/> under the name by which some screens know it.</summary>
public sealed class FirstTimeRequestEvaluateElementsDelayed : FirstTimeRequestActivatableElementsEvaluation;
