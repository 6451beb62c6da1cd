/*
 * Wraps one maker's EarningsReport as JSON; ProjectEarningsReport holds these by profile id and
 * joins their texts into its own.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>One maker's share.</summary>
public sealed class ProjectMemberEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    public override string ToString() => $"{EarningsReport}. ";
}
