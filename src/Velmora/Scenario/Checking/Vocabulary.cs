/*
 * Keeps three tables that lead from a word of a script to the Signature of its arguments:
 * commands, what a character does, and what the parser reads itself. Each is written as short text
 * and goes through Read, which has the Signature constructor take it apart while the class is
 * initialised. The order inside a text matters: arguments without a key fill the items with ":"
 * from left to right, so in camera_move the values 10, 20 become x and y. Those with "+" are
 * passed over in that count.
 */
namespace Velmora.Scenario.Checking;

/// <summary>The words of the script language, and what can stand behind them.</summary>
internal static class Vocabulary
{
    /// <summary>
    /// Stands in the signatures of background_effect and camera_effect, so a change here reaches
    /// both. It must hold no space, for a signature is split at spaces first and only then at "|",
    /// which makes three permitted words of this. The effect of a character has a list of its own,
    /// with "greyscale" for "gray".
    /// </summary>
    private const string Effects = "normal|gray|sepia";

    /// <summary>Looks that say themselves that nothing shall show, whether or not a stage has them.</summary>
    public static string[] Nothing { get; } = ["none", "no", "off"];

    /// <summary>What the modules carry out.</summary>
    public static Dictionary<string, Signature> Commands { get; } = Read(new()
    {
        ["background"] = "node=node",
        ["background_fade_time"] = "time=seconds",
        ["background_effect"] = $"effect={Effects}",
        ["background_set_var"] = "name!=text value=text",
        ["canvas_add"] = "name:text type!:node x:number y:number scale:number fade:switch posID+place anim+motion *",
        ["canvas_set_var"] = "object!=object *",
        ["canvas_animation"] = "object!=object animation!=motion loop=switch",
        ["canvas_reorder"] = "before:object after:object back+object front+object",
        ["canvas_remove"] = "object!=object fade:switch",
        ["canvas_clear"] = "",
        ["camera_move"] = "x:number y:number scale:number time:seconds posID+place "
            + "ease+linear|inquad|outquad|inoutquad|incube|outcube|inoutcube|inexpo|outexpo|inoutexpo|inback|outback|inoutback",
        ["camera_effect"] = $"camera!:background|character|foreground effect!:{Effects}",
        ["quake"] = "time=seconds direction=v|h|vertical|horizontal amount=number",
        ["flash"] = "r:share g:share b:share",
        ["fadeout"] = "",
        ["fadein"] = "",
        ["show_loading"] = "",
        ["hide_loading"] = "",
        ["hide_text"] = "hide=switch",
        ["hide_ui"] = "hide=switch",
        ["popup"] = "title:text content:text",
        ["bgm"] = "sound=sound",
        ["ambient"] = "sound=sound",
        ["se"] = "sound!=sound",
        ["voice"] = "sound!=sound",
        ["bgm_fade_time"] = "time=seconds",
        ["se_stop"] = "",
        ["voice_stop"] = "",
        ["exit_characters"] = "",
        ["characters_animations"] = "appear:motion disappear:motion",
        ["metrics"] = "key!=text value=text",
        ["purchase"] = "product!=text",
        ["unlock_achievement"] = "name!=text",
    });

    /// <summary>What a character does, behind its name.</summary>
    public static Dictionary<string, Signature> Operations { get; } = Read(new()
    {
        ["enter"] = "style:part expression:part x:number y:number scale:number posID+place anim+motion flip+switch *",
        ["exit"] = "",
        ["to_front"] = "",
        ["change_expression"] = "expression!=part",
        ["change_outfit"] = "style!=part",
        ["change_parts"] = "*",
        ["change_position"] = "x:number y:number scale:number posID+place time+seconds animation+motion",
        ["effect"] = "effect!=normal|greyscale|sepia",
        ["flip"] = "side!=switch",
        ["animation"] = "animation!=motion count+count after+motion",
        ["speak"] = "lips=lips level=number",
        ["permanent_var"] = "part!=variable value!=text",
        ["ignore_permanent"] = "ignore!:switch",
    });

    /// <summary>What the parser itself reads, which refuses most values that do not fit.</summary>
    public static Dictionary<string, Signature> Keywords { get; } = Read(new()
    {
        ["if"] = "exp+text character+text endScreenClear+text",
        ["else"] = "exp+text character+text",
        ["choice"] = "useBG+text timeLimit+text lifeNum+text saveSelection+text type+objects ans+text noSync+text endScreenClear+text",
        ["choice_restart"] = "noSync+text",
        ["cryptograph"] = "path+text dial_lock_data+text dial_lock_code+text life_num+text time_limit+text chara+text partner_path+text "
            + "solo_play+text endScreenClear+text",
        ["cryptograph_hint"] = "type+hint|answer text+text path+text key+text",
        ["cryptograph_back"] = "",
        ["set_expression"] = "statement=text",
        ["reset_expression"] = "choice+text cryptograph+text characterBranch+text",
        ["wait"] = "time=text",
        ["wait_input"] = "",
        ["wait_sync"] = "",
        ["clear"] = "",
        ["check_point"] = "key=text",
        ["game_over"] = "revert+text skip+text text+text",
        ["hide_timer"] = "",
        ["timing_QTE"] = "pointInterval+text successRange+text successAngle+text path+text target+text solo_play+text",
        ["barrage_QTE"] = "targetCount+count timeLimit+count path+text",
    });

    /// <summary>
    /// ToDictionary builds all signatures at once, so an item without ":", "+" or "=" (other than
    /// "*") throws during initialisation, and then nothing in this class can be used, not even
    /// Nothing. A meaning that is no member of Meaning does not throw: it is taken as a list of
    /// literal words, so "v|h" permits v and h, and a misspelt "numbr" would permit only that word.
    /// Keys are compared with their case, as in "timing_QTE". Writing a key twice in a table raises
    /// no error either, for the later entry replaces the earlier one.
    /// </summary>
    private static Dictionary<string, Signature> Read(Dictionary<string, string> signatures) =>
        signatures.ToDictionary(entry => entry.Key, entry => new Signature(entry.Value), StringComparer.Ordinal);
}
