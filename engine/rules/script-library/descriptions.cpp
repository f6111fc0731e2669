/*
 * Looks up the help text of a script function by its name in one fixed table. TFunctionList::Add
 * calls it for each function that it registers and stores the answer in the help entry beside the
 * declaration and the category. The table is filled on the first call and only read after that, so
 * the lookup has no order of calls to keep. A text and its function are tied together by the
 * spelling of the name alone, so renaming a function means renaming its key here too.
 */
#include "engine/rules/script-library/function_list.h"

#include <QHash>

// Expects the bare name, without the Pascal keyword, parameters or result type: "OV_Ceil" finds
// its text, "function OV_Ceil" doesn't. The comparison is exact, so "ov_ceil" misses as well,
// although Pascal itself ignores case. A miss is no error and isn't reported, which makes a
// misspelt key easy to overlook: the function still works and only its help lacks the text. The
// result is a QString by value, which shares its characters with the table until someone changes
// it.
QString DescriptionOfScriptFunction(const QString& name) {
    // A local static is built once, even if several threads make the first call together, and
    // being const it can be read by all of them afterwards. Neighbouring literals are joined with
    // nothing between them, so a text split over lines needs its own space at the break.
    // Backslashes in sample paths are doubled for C++ and show as one; \r\n starts a new line
    // within the text. If a key is listed twice, the later entry replaces the earlier one.
    static const QHash<QString, QString> descriptions = {
        {"OV_RoundTo", " Rotunjeste cu numarul de cifre specificate in ADigit.\r\nDaca ADigit este "
                       "negativ se rotunjeste cu numarul de cifre in dreapta virgulei."},
        {"OV_Ceil", " Rotunjeste in sus."},
        {"OV_ReplaceStr", " Tine cont de majuscule la inlocuire."},
        {"OV_ReplaceText", " Nu tine cont de majuscule la inlocuire."},
        {"OV_LoadImage",
         " Incarca o imagine in TfrxPictureView sau TfrxImageControl din folder-ul de rapoarte al "
         "bazei de date.\r\nParametrul OVEngine se completeaza intotdeuna cu "
         "<OVEngine>\r\nParametrul 'AfrxComponent' se completeaza cu numele componentei care "
         "afiseaza imaginea\r\nEx. OV_LoadImage(<OVEngine>, 'frxPictureView1', 'Sigla.jpg')"},
        {"OV_LoadImage2",
         " Incarca o imagine in TfrxPictureView sau TfrxImageControl din folder-ul de imagini al "
         "bazei de date.\r\nParametrul 'AfrxComponent' se completeaza cu numele componentei care "
         "afiseaza imaginea\r\nEx. OV_LoadImage2('frxPictureView1', 'Accesorii\\Maner.jpg')"},
        {"OV_MilimeterToInch16", " Transforma din milimetri in inch pana la 1/16"},
        {"OV_DrawSelectedAcc",
         " Incarca in AfrxImageControl un desen al accesoriului la care se introduc "
         "parametrii.\r\nParametrul 'AfrxImageControl' se completeaza cu numele componentei care "
         "afiseaza imaginea\r\nEx. OV_DrawSelectedAcc('Image1')"},
        {"OV_HardwareItemQty",
         "Intoarce cantitatea articolului de feronerie al ochiului pe care este accesoriul"},
        {"OV_HardwareItemTypeQty", "Intoarce cantitatea articolului de feronerie de tipul ItemType "
                                   "al ochiului pe care este accesoriul"},
        {"OV_FalseMullion", "Intoarce daca are stulp ochiului dintr-o cercevea sau ochiul cu "
                            "cercevea pe care este accesoriul"},
        {"OV_AccScriptParamValue",
         " Valabila doar in rapoarte. Intoarce valoarea parametrului cu numele AParamName. "
         "AListaAccScriptIndex se va completa cu campul aferent din tabel de accesorii.\r\n Pot fi "
         "folositi si parametrii AccName, AccQty, AccRemarks, AccColor, AccColorCode, DelivOnWnd."},
        {"OV_GalerixDataBase", " Intoarce True daca este baza de date blocata (pentru Galerix)."},
        {"OV_IndexFieldNames",
         " Sorteaza tabelul TableName dupa campurile din FieldNames.\r\n Campurile se separa cu ;"},
        {"OV_GetTableFilter", " Intoarce filtrul tabelului TableName."},
        {"OV_TableFilter", " Filtreaza tabelul TableName cu conditia din Filter."},
        {"OV_SetMasterDetail",
         " Stabileste relatia Master-Detail a doua tabele.\r\nCampurile se separa cu ;\r\nSortarea "
         "tabelului secundar se face obligatoriu dupa DetailFields si nu mai poate fi folosita "
         "functia OV_IndexFieldNames. Pentru acesta se poate folosi DetailSubIndex"},
        {"OV_CancelMasterDetail", " Anuleaza relatia Master-Detail a doua tabele."},
        {"OV_IndexFieldNamesTS",
         " Similar cu OV_IndexFieldNames()\r\nCa sa mearga pe server pe mai multe fire de "
         "executie, parametrul OVEngine se completeaza cu <OVEngine>"},
        {"OV_TableFilterTS", " Similar cu OV_TableFilter()\r\nCa sa mearga pe server pe mai multe "
                             "fire de executie, parametrul OVEngine se completeaza cu <OVEngine>"},
        {"OV_TableLocateTS", " Similar cu OV_TableLocate()\r\nCa sa mearga pe server pe mai multe "
                             "fire de executie, parametrul OVEngine se completeaza cu <OVEngine>"},
        {"OV_SetMasterDetailTS",
         "Similar cu OV_SetMasterDetail()\r\nCa sa mearga pe server pe mai multe fire de executie, "
         "parametrul OVEngine se completeaza cu <OVEngine>"},
        {"OV_OpenTable",
         "InternalName poate fi omis daca nu se doreste deschiderea aceluiasi tabel de doua "
         "ori.\r\nInternalName reprezinta instanta interna. Daca se doreste o dublura a aceluiasi "
         "tabel atunci trebuie specificat alt InternalName.\r\nFileName poate incepe cu un "
         "sub-folder (ex. 'ScriptTabels\\TableName.cds'). Folder-ul de baza este cel al bazei de "
         "date.\r\n"},
        {"OV_ClearUsedScriptTables", "A nu se folosi in script !!!"},
        {"OV_UsedScriptTablesList", "A nu se folosi in script !!!"},
        {"OV_AddFieldListOfCodeValues", " Intoarce o lista separata de linie noua cu codurile "
                                        "valorilor pentru campul suplimentar AFieldName"},
        {"OV_StrToFloat",
         " Schimba virgula si punctul cu separatorul decimal inainte de a face conversia"},
        {"OV_StrToFloatDefault",
         " Schimba virgula si punctul cu separatorul decimal inainte de a face conversia"},
        {"OV_EvaluateExpr", " Evalueaza expresia din AExpression in AValue folosint lista de "
                            "variabile si valorile lor"},
        {"OV_StringInStringList", " AStringList is a list of strings separated by at least LF "
                                  "(ASCII 10). Strings are trimmed before comparing."},
        {"OV_RegExIsMatch", " PCRE RegEx"},
        {"OV_IncYear", ""},
        {"OV_DateTimeToStrSQL", ""},
        {"OV_StringOfChar", ""},
        {"OV_SplitString", ""},
        {"OV_StrInArray", ""},
        {"OV_IfThen", ""},
        {"OV_TranslateTableField", ""},
        {"OV_ValueExists", ""},
        {"OV_DecimalSeparator", ""},
    };
    // The second argument is the answer for a name without an entry. A function can therefore be
    // registered before its text is written, and its help then holds a single space.
    return descriptions.value(name, " ");
}
