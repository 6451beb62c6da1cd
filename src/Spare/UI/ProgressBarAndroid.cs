using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A <see cref="ProgressBar"/> under the name by which some screens know it.</summary>
public sealed class ProgressBarAndroid : ProgressBar;
